import type { MiniShare } from '@/kernel_module/api/paths'
import { getWechatMiniShareInfo } from '@/kernel_module/api/public'
import { readLinkQuery } from '@/kernel_module/utils/links'
import { decodeBase64, decodeText } from '@/kernel_module/utils/util'
import type { OptionsByPage } from '@/phone/pages'

type LinkOptions = OptionsByPage['/pages/share/share']

/** In the order in which they are passed to the login page. */
const fields = [
  'licenseCode',
  'handleUserId',
  'recommendId',
  'regType',
  'relationId',
  'shareId',
  'oid',
  'sid',
] as const

/** The page of a shared link, and who gets the credit for it. */
export interface SharedLink extends Partial<Record<(typeof fields)[number], string>> {
  route: string
  query: Record<string, unknown>
}

/** Take only known fields. Otherwise, a link with a phone number could sign its visitor in as somebody else. */
const readLink = (options: LinkOptions): SharedLink => ({
  ...Object.fromEntries(fields.map((field) => [field, options[field]])),
  ...readTarget(options),
})

/** Web pages inside WeChat encode both in Base64. */
function readTarget({ route = '', query = '' }: LinkOptions): Pick<SharedLink, 'route' | 'query'> {
  const path = decodeText(route)
  const unpacked = path.startsWith('/') ? undefined : decodeBase64(path)
  return unpacked?.startsWith('/')
    ? { route: unpacked, query: readLinkQuery(decodeBase64(decodeText(query))) }
    : { route: path, query: readLinkQuery(query) }
}

/** The QR code of a mini-program only has room for the link's id. */
async function fetchLink(shareId: string): Promise<SharedLink> {
  const record: Partial<MiniShare> = (await getWechatMiniShareInfo({ shareId })) ?? {}
  const link = readLink({ ...record, handleUserId: record.handUserId ?? '' })
  const { oid, sid } = link.query as { oid?: string; sid?: string }
  return { ...link, oid, sid }
}

export const openLink = async (options: LinkOptions): Promise<SharedLink> =>
  options.scene ? fetchLink(decodeText(options.scene)) : readLink(options)
