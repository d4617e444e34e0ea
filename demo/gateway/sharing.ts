/** QR codes and links that open the app. */
import { create, toString as qrcode } from 'qrcode'
import type { MiniShare } from '../../src/kernel_module/api/paths'
import { type Call, gateway, raw } from '../lib/gateway'
import { kept } from '../lib/state'
import type { School } from '../school/school'
import { teachersOf } from '../school/teachers'
import { businessCard } from '../static/businessCard'

/** Posters show codes small. Less error correction makes larger dots. */
const LEVEL = { errorCorrectionLevel: 'L' } as const

/** The pages behind the mini-program codes. The first one is in the school that only a shared link opens. */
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

/** A code with a wide white margin, because posters crop it to a circle. */
function roundCode(address: string): Promise<string> {
  const { size } = create(address, LEVEL).modules
  return qrcode(address, { ...LEVEL, type: 'svg', width: 300, margin: Math.ceil(size * 0.24) })
}

/** Stores the page for a code and returns its id. */
function keepPage({ body, user, school }: Call): string {
  const pages = sharedPages(school)
  const shareId = `s${pages.length}`
  pages.push({
    licenseCode: body.licenseCode || user.ocode,
    handUserId: body.handleUserId ?? user.studentHandleUserId,
    recommendId: body.recommendId || user.id,
    // `route` and `query` arrive URL-encoded, as in a share link.
    route: body.route ?? '',
    query: body.query ?? '',
    regType: body.regType ?? '',
    relationId: body.relationId ?? '',
    shareId,
  })
  return shareId
}

const landingPage = (host: string, shareId: string) => `http://${host}/#/pages/share/share?scene=${shareId}`

export default gateway({
  buryingPoint: () => null,
  getWechatMiniQrcodeUrl: (call) => {
    const shareId = keepPage(call)
    return { qrcodeUrl: `/cdn/qrcode/${shareId}.png`, shareId }
  },
  getBusCard: (call) => `/cdn/card/${keepPage(call)}.png`,
  '/cdn/card/:name': async ({ params, headers, school, fail }) => {
    const shareId = params.name.replace('.png', '')
    const page = sharedPages(school).find((one) => one.shareId === shareId) ?? fail(0, '名片已失效')
    const org = school.org(page.licenseCode)
    const teacher = teachersOf(org).find(({ id }) => id === page.relationId) ?? teachersOf(org)[0]
    const code = await qrcode(landingPage(headers.host, shareId), { ...LEVEL, type: 'svg', width: 180 })
    return raw(businessCard(org, teacher, code), 'image/svg+xml')
  },
  getWechatMiniShareInfo: ({ body, school, fail }) =>
    sharedPages(school).find(({ shareId }) => shareId === body.shareId) ?? fail(0, '分享已失效'),
  '/cdn/qrcode/:name': async ({ params, headers }) => {
    const page = landingPage(headers.host, params.name.replace('.png', ''))
    return raw(await roundCode(page), 'image/svg+xml')
  },
})
