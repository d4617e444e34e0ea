/** Codes and links that lead into the app. */
import { toString as qrcode } from 'qrcode'
import type { MiniShare } from '../../src/kernel_module/api/paths'
import { gateway, raw } from '../lib/gateway'
import { kept } from '../lib/state'
import type { School } from '../school/school'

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

export default gateway({
  buryingPoint: () => null,
  getWechatMiniQrcodeUrl: ({ body, user, school }) => {
    const pages = sharedPages(school)
    const shareId = `share-${pages.length}`
    pages.push({
      licenseCode: user.ocode,
      handUserId: body.handleUserId ?? '',
      recommendId: body.recommendId || user.id,
      // Both come encoded, as in a share link.
      route: body.route ?? '',
      query: body.query ?? '',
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
})
