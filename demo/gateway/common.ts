import { toString as qrcode } from 'qrcode'
import { gateway, raw } from '../lib/gateway'
import { kept } from '../lib/state'
import { dicts } from '../school/dicts'
import { id } from '../school/ids'
import type { School } from '../school/school'
import { now } from '../school/time'

interface SharedPage {
  licenseCode: string
  handUserId: string
  recommendId: string
  route: string
  query: string
  regType: string
  relationId: string
  shareId: string
}

/** What mini-program codes lead to. The first belongs to the school that only a shared link reaches. */
const sharedPages = kept((school: School) => [
  {
    licenseCode: school.orgs[2].ocode,
    handUserId: '',
    recommendId: school.accounts[1].id,
    route: encodeURIComponent('/pages/pageHome/pageHome'),
    query: encodeURIComponent(JSON.stringify({ index: 'course', oid: school.orgs[2].oid, sid: '' })),
    regType: '2001',
    relationId: '',
    shareId: 'luxi',
  } satisfies SharedPage,
])

const uploads = kept((_school: School) => new Map<string, { type: string; data: Buffer }>())

const consultations = kept((_school: School): unknown[] => [])

export default gateway({
  insertBak: () => null,
  messageRead: () => null,

  'getDict/:type': ({ params }) => dicts[params.type] ?? {},
  '/b/base/dict/parent/:type': ({ params }) => dicts[params.type] ?? {},
  dictSalary: () => dicts.salary,

  consultingInformation: ({ body, school }) => {
    consultations(school).push({ ...body, createTime: now() })
    return null
  },
  getKeywordFilterRules: () => [{ rule: '加.{0,2}微信' }, { rule: '代考|包过' }, { rule: '[0-9]{11}' }],

  buryingPoint: () => null,
  getWechatMiniQrcodeUrl: ({ body, json, user, school }) => {
    const { query = {} } = json<{ query?: unknown }>()
    const pages = sharedPages(school)
    const shareId = `share-${pages.length}`
    pages.push({
      licenseCode: user.ocode,
      handUserId: body.handleUserId ?? '',
      recommendId: body.recommendId || user.id,
      route: encodeURIComponent(body.route ?? ''),
      query: encodeURIComponent(typeof query === 'string' ? query : JSON.stringify(query)),
      regType: body.regType ?? '',
      relationId: body.relationId ?? '',
      shareId,
    })
    return { qrcodeUrl: `/cdn/qrcode/${shareId}.png` }
  },
  getWechatMiniShareInfo: ({ body, school, fail }) =>
    sharedPages(school).find(({ shareId }) => shareId === body.shareId) ?? fail(0, '分享已失效'),
  '/cdn/qrcode/:name': async ({ params, headers }) => {
    const page = `http://${headers.host}/#/pages/share/share?scene=${params.name.replace('.png', '')}`
    return raw(await qrcode(page, { type: 'svg', margin: 1 }), 'image/svg+xml')
  },

  upload: ({ files, school, headers, fail }) => {
    const [file] = files
    if (!file) return fail(0, '没有收到文件')
    const kept = uploads(school)
    const name = `${id('upload', kept.size + 1)}.${file.filename.split('.').pop()}`
    kept.set(name, { type: file.mimetype, data: file.data })
    return { url: `http://${headers.host}/cdn/upload/${name}`, name: file.filename }
  },
  '/cdn/upload/:name': ({ params, school, fail }) => {
    const file = uploads(school).get(params.name)
    return file ? raw(file.data, file.type) : fail(0, '文件不存在')
  },

  getLiveAuth: () => ({}),
  GET_VIDEO_BY_VIDEO_ID: ({ query }) => ({ vid: query.vid, url: '/cdn/data/video/lesson.mp4' }),
})
