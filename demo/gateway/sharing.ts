/** Codes and links that lead into the app. */
import { create, toString as qrcode } from 'qrcode'
import type { MiniShare } from '../../src/kernel_module/api/paths'
import { gateway, raw } from '../lib/gateway'
import { kept } from '../lib/state'
import type { School } from '../school/school'

/** Posters show codes small: large dots rather than spare ones. */
const LEVEL = { errorCorrectionLevel: 'L' } as const

/** What mini-program codes lead to. The first belongs to the school that only a shared link reaches. */
const sharedPages = kept((school: School): MiniShare[] => [
  {
    licenseCode: school.orgs[2].ocode,
    handUserId: '',
    recommendId: school.accounts[1].id,
    route: encodeURIComponent('/pages/pageHome/pageHome'),
    query: encodeURIComponent(JSON.stringify({ index: 'course', oid: school.orgs[2].oid, sid: '' })),
    regType: '2001',
    relationId: '',
    shareId: 'luxi',
  },
])

/** Posters cut a code to a circle: it stands inside, on white. */
function roundCode(address: string): Promise<string> {
  const { size } = create(address, LEVEL).modules
  return qrcode(address, { ...LEVEL, type: 'svg', width: 300, margin: Math.ceil(size * 0.24) })
}

export default gateway({
  buryingPoint: () => null,
  getWechatMiniQrcodeUrl: ({ body, user, school }) => {
    const pages = sharedPages(school)
    const shareId = `s${pages.length}`
    pages.push({
      licenseCode: body.licenseCode || user.ocode,
      handUserId: body.handleUserId ?? '',
      recommendId: body.recommendId || user.id,
      // Both come encoded, as in a share link.
      route: body.route ?? '',
      query: body.query ?? '',
      regType: body.regType ?? '',
      relationId: body.relationId ?? '',
      shareId,
    })
    return { qrcodeUrl: `/cdn/qrcode/${shareId}.png`, shareId }
  },
  getWechatMiniShareInfo: ({ body, school, fail }) =>
    sharedPages(school).find(({ shareId }) => shareId === body.shareId) ?? fail(0, '分享已失效'),
  '/cdn/qrcode/:name': async ({ params, headers }) => {
    const page = `http://${headers.host}/#/pages/share/share?scene=${params.name.replace('.png', '')}`
    return raw(await roundCode(page), 'image/svg+xml')
  },
})
