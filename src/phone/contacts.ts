import { isNative } from './device'

export interface Person {
  firstName: string
  mobile: string
  wechat: string
}

const escaped = (text: string) => text.replace(/[\\,;]/g, '\\$&').replace(/\r?\n/g, '\\n')

/** As every phone and mail program reads it. They have no common field for a name in WeChat. */
export const vCard = ({ firstName, mobile, wechat }: Person): string =>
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

/** Saves somebody to the phone's contacts; a browser hands over their card as a file. Rejects when it is refused. */
export async function addContact(person: Person): Promise<void> {
  if (isNative()) {
    const { shell } = await import('./native')
    return shell.addContact(person)
  }
  const link = document.createElement('a')
  link.href = URL.createObjectURL(new Blob([vCard(person)], { type: 'text/vcard' }))
  link.download = `${person.firstName || '名片'}.vcf`
  link.click()
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
}
