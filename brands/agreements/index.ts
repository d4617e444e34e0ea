/**
 * The agreement texts. The long ones, in `.txt` files, only load when somebody opens them. Their format:
 *
 * - Each line is a paragraph. Headings start at the margin, other paragraphs with a tab.
 * - `#、` becomes a number: 一、 二、 三、
 * - `{{orgName}}` is replaced by a field of `Party` or a list of `writeText.ts`.
 * - `__text__` is underlined.
 */
import { platformBrand, type Brand } from '../brand'
import type { Party } from './writeText'

export type AgreementKey = 'protocol' | 'Protection' | 'privacy' | 'membership' | 'reading'

export interface AgreementDocument {
  title: string
  content: () => Promise<string>
}

export interface ConsentNotice {
  title: string
  contentFirst: string
  /** the documents' names, which the notice highlights */
  importentWord: string
  contentNext: string
}

type Documents = Record<AgreementKey, AgreementDocument>
export type AgreementEntry = Documents & { firstDownload: ConsentNotice }

export interface AgreementTexts {
  /** the platform's own wording */
  default: AgreementEntry
  /** the wording for customers, with "{{orgName}}" where the customer's name belongs */
  custom: Documents
  /** texts that only this customer has, by its organisation code */
  [orgCode: string]: Partial<AgreementEntry>
}

/** Menu entries through which users reach the provider. The texts name the first one that the brand has. */
const DOORS = ['suggestions', 'contact', 'aboutus']
/** This entry is in every brand's app. */
const FEEDBACK = '“我的”页面中“基础功能”里的“意见反馈”'

function doorOf({ userMenu }: Pick<Brand, 'userMenu'>): string {
  const options = userMenu.flat()
  const door = DOORS.map((type) => options.find((option) => option.type === type)).find(Boolean)
  return door ? `“我的”页面中的“${door.name}”` : FEEDBACK
}

const platformDoor = doorOf(platformBrand)

const platform: Party = {
  appName: 'Vardel',
  orgName: 'Vardel教育科技有限公司',
  agreementTitle: 'Vardel用户协议',
  door: platformDoor,
  contact: `您对本文件有任何疑问、意见或者投诉，可以通过${platformDoor}联系我们，也可以致电 400-000-0000，或者来信至云州市明德区学苑路18号Vardel教育科技有限公司用户服务部。我们会在十五个工作日内答复。`,
}

const customerNamed = (orgName: string, door: string): Party => ({
  appName: orgName,
  orgName,
  agreementTitle: '用户协议',
  door,
  contact: `您对本文件有任何疑问、意见或者投诉，可以通过${door}联系${orgName}。我们会在十五个工作日内答复。`,
})

type TextFiles = Record<AgreementKey, () => Promise<{ default: string }>>

const files: TextFiles = {
  protocol: () => import('./userAgreement.txt?raw'),
  Protection: () => import('./informationProtection.txt?raw'),
  privacy: () => import('./privacyGuide.txt?raw'),
  membership: () => import('./membershipAgreement.txt?raw'),
  reading: () => import('./readingAgreement.txt?raw'),
}

function documentsOf(party: Party, ownFiles: Partial<TextFiles> = {}): Documents {
  const documentOf = (key: AgreementKey, title: string): AgreementDocument => ({
    title,
    async content() {
      const load = ownFiles[key] ?? files[key]
      const [{ default: text }, { writeText }] = await Promise.all([load(), import('./writeText')])
      return writeText(text, party)
    },
  })
  return {
    protocol: documentOf('protocol', party.agreementTitle),
    Protection: documentOf('Protection', `${party.appName}用户个人信息保护政策`),
    privacy: documentOf('privacy', `${party.appName}隐私指引`),
    membership: documentOf('membership', '会员服务协议'),
    reading: documentOf('reading', '墨岚听书会员服务协议'),
  }
}

function noticeOf(party: Party): ConsentNotice {
  const { protocol, Protection } = documentsOf(party)
  return {
    title: `${party.appName}用户协议及隐私政策`,
    contentFirst: `感谢您选择${party.appName}！我们非常重视您的个人信息和隐私保护。在您使用我们的服务之前，请仔细阅读`,
    importentWord: `《${protocol.title}》、《${Protection.title}》`,
    contentNext: '。如您同意以上全部条款，即可开始使用我们的产品和服务。',
  }
}

export const platformAgreements: AgreementTexts = {
  default: { ...documentsOf(platform), firstDownload: noticeOf(platform) },
  custom: documentsOf(customerNamed('{{orgName}}', platformDoor)),
}

/** A customer's texts. `ownFiles` replace the template's: see brands/README.md. */
export function customerAgreements(
  brand: Pick<Brand, 'defaultCode' | 'orgName' | 'userMenu'>,
  ownFiles?: Partial<TextFiles>,
): AgreementTexts {
  const customer = customerNamed(brand.orgName ?? '', doorOf(brand))
  return {
    ...platformAgreements,
    custom: documentsOf(customerNamed('{{orgName}}', doorOf(brand))),
    [brand.defaultCode]: { ...documentsOf(customer, ownFiles), firstDownload: noticeOf(customer) },
  }
}
