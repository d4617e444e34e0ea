import { agreementTexts } from '@brand/agreements'
import type { AgreementDocument, AgreementKey, ConsentNotice } from '../../../brands/agreements'
import { appInfo } from './appInfo'

export type { AgreementDocument, AgreementKey, ConsentNotice }

const ownTexts = () => (appInfo.isCustomize ? agreementTexts[appInfo.orgCode] : undefined)

/** Returns the document for the current organisation. Its title and text belong together. */
export function findAgreement(key: AgreementKey): AgreementDocument {
  if (!appInfo.isCustomize) return agreementTexts.default[key]
  const own = ownTexts()?.[key]
  if (own) return own

  const { title, content } = agreementTexts.custom[key]
  const named = (text: string) => text.replaceAll('{{orgName}}', () => appInfo.orgName ?? '')
  return { title: named(title), content: async () => named(await content()) }
}

/** The notice that asks for consent at the first start. */
export function findConsentNotice(): ConsentNotice {
  return ownTexts()?.firstDownload ?? agreementTexts.default.firstDownload
}
