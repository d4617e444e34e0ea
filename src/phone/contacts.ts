import { isNative } from './device'
import { download, openDocument } from './files'

export interface Person {
  firstName: string
  mobile: string
  wechat: string
}

const escaped = (text: string) => text.replace(/[\\,;]/g, '\\$&').replace(/\r?\n/g, '\\n')

/** A vCard, which every phone and mail program reads. It has no standard field for a WeChat name. */
const vCard = ({ firstName, mobile, wechat }: Person): string =>
  [
    'BEGIN:VCARD',
    'VERSION:3.0',
    `N:;${escaped(firstName)};;;`,
    `FN:${escaped(firstName)}`,
    mobile && `TEL;TYPE=CELL:${mobile}`,
    wechat && `NOTE:${escaped(`微信：${wechat}`)}`,
    'END:VCARD',
    '',
  ]
    .filter((line, at, lines) => line || at === lines.length - 1)
    .join('\r\n')

/** Hands over a contact card: a phone shows it and offers to save it, a browser downloads it. */
export async function addContact(person: Person): Promise<void> {
  const card = new Blob([vCard(person)], { type: 'text/vcard' })
  const name = `${person.firstName || '名片'}.vcf`
  if (!isNative()) return download(card, name)
  const address = URL.createObjectURL(card)
  await openDocument(address, name).finally(() => URL.revokeObjectURL(address))
}
