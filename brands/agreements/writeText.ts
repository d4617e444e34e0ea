/** Fills placeholders in the agreement texts with the provider's names and with lists made from `personalData.ts`. */
import { dataUses, partners, permissions, type DataUse } from './personalData'

/** The provider of the app, whom the texts name. */
export interface Party {
  appName: string
  orgName: string
  agreementTitle: string
  /** The entry of the personal menu through which users reach the provider. */
  door: string
  contact: string
}

const item = (name: string, at: number, facts: Record<string, string>) =>
  [`${at + 1}. ${name}`, ...Object.entries(facts).map(([what, text]) => `\t${what}：${text}`)].join('\n')

const features = (uses: DataUse[]) => uses.map(({ feature }) => feature).join('；')

const asked = Object.entries(permissions).map(([key, text]) => ({
  ...text,
  uses: dataUses.filter(({ permission }) => permission === key),
}))

const informed = Object.entries(partners).map(([key, partner]) => ({
  ...partner,
  uses: dataUses.filter((use) => use.partners?.some((known) => known === key)),
}))

const lists = {
  dataUses: dataUses
    .map(({ feature, data, purpose, without, kept, isSensitive }, at) =>
      item(isSensitive ? `${feature}（敏感个人信息）` : feature, at, {
        信息: data,
        用途: purpose,
        不提供时: without,
        保存期限: kept,
      }),
    )
    .join('\n'),
  permissions: asked
    .map(({ name, without, uses }, at) => item(name, at, { 用于: features(uses), 不允许时: without }))
    .join('\n'),
  partners: informed
    .map(({ name, role, uses }, at) => item(name, at, { 作用: role, 涉及的情形: features(uses) }))
    .join('\n'),
  /** One section per permission, for the privacy guide. */
  permissionSections: asked
    .map(
      ({ name, without, uses }) =>
        `#、${name}\n${uses.map(({ feature, purpose }) => `\t${feature}：${purpose}。`).join('\n')}\n\t关闭后，${without}。`,
    )
    .join('\n\n'),
}

const DIGITS = '零一二三四五六七八九十'
/** 12 is 十二. */
function numeral(number: number): string {
  const [tens, ones] = [Math.floor(number / 10), number % 10]
  return (tens > 1 ? DIGITS[tens] : '') + (tens ? '十' : '') + (ones ? DIGITS[ones] : '')
}

export function writeText(template: string, party: Party): string {
  const words: Record<string, string> = { ...lists, ...party }
  let sections = 0
  return template
    .replace(/\{\{(\w+)\}\}/g, (_, name: string) => words[name])
    .replace(/^#(?=、)/gm, () => numeral(++sections))
}
