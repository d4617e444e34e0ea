/*
 * Shares a teacher's card. `target` loads the teacher and builds the home page's code target;
 * `poster` later merges that teacher with the finished code. They share the `teacher` variable, so
 * `target` has to finish first. A null teacher adds no fields.
 */
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { TeacherCard } from '@/kernel_module/api/paths'
import cardPoster, { type CardPoster } from '../poster/cardPoster'
import { homeTarget, type HomeCodeProps } from './homeCode'
import { posterPop } from './posterPop'

const given = ['teacherId', 'teacherCardType', 'oid', 'sid', 'licenseCode', 'regType'] as const

/** A teacher's business card. The teacher becomes the consultant of everybody who opens its code. */
export default posterPop<HomeCodeProps, CardPoster>(cardPoster, [...given], (props) => {
  let teacher: TeacherCard | null
  return {
    async target() {
      teacher = await getAction(globel.getOrgSysUserInfoById, { id: props.teacherId ?? '' })
      return homeTarget(props)
    },
    poster: ({ scene, qrcodeUrl }) => ({ ...teacher, scene, qrcodeUrl }),
  }
})
