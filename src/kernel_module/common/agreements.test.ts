/*
 * Checks which texts the shared build and a customer's build show, using the brand's real
 * documents. The tests switch builds by changing the shared `appInfo`, and the last two also add
 * texts to the shared `agreementTexts`. Only the build flag and the code are reset in between, so
 * tests that expect the template for "mdxy" have to run before those two.
 */
import { beforeEach, expect, it } from 'vitest'
import { agreementTexts } from '@brand/agreements'
import { customerAgreements } from '../../../brands/agreements'
import { findAgreement, findConsentNotice, type AgreementKey } from './agreements'
import { appInfo } from './appInfo'

const DOCUMENTS: AgreementKey[] = ['protocol', 'Protection', 'privacy']
const read = async (key: AgreementKey) => {
  const { title, content } = findAgreement(key)
  return `${title}\n${await content()}`
}

/**
 * In a plain replacement string, "$&" would insert the matched "{{orgName}}" again. The name
 * survives only because `findAgreement` replaces with a function.
 */
const becomeCustomer = (orgCode: string) =>
  Object.assign(appInfo, { isCustomize: true, orgCode, orgName: '$&明德学院' })

beforeEach(() => void Object.assign(appInfo, { isCustomize: false, orgCode: '' }))

it.each(DOCUMENTS)(
  "names the app's maker in the shared build, even with an organisation selected (%s)",
  async (key) => {
    // "custom" is also the template's key, so looking it up by code would find a text here.
    appInfo.orgCode = 'custom'
    const text = await read(key)
    expect(text).toMatch(/^Vardel/)
    expect(text).not.toMatch(/\{\{|undefined|^#/m)
  },
)

it.each(DOCUMENTS)("names only the customer in a customer's build (%s)", async (key) => {
  becomeCustomer('mdxy')
  const text = await read(key)
  expect(text).toContain('$&明德学院')
  expect(text).not.toMatch(/\{\{|Vardel/)
})

it("shows an organisation's own texts unchanged, and the template for the others", async () => {
  becomeCustomer('mdxy')
  agreementTexts.mdxy = { privacy: { title: '{{orgName}}隐私', content: async () => '本院' } }
  // An own text is returned as it is, so even its placeholder stays.
  expect(await read('privacy')).toBe('{{orgName}}隐私\n本院')
  expect(findAgreement('protocol').title).toBe('用户协议')
  expect(findConsentNotice().title).toBe('Vardel用户协议及隐私政策')
})

it('names the customer in its build, also with a text of its own and without a menu entry for feedback', async () => {
  becomeCustomer('mdxy')
  // `defaultCode` has to equal the `orgCode` set above, because own texts are looked up by it.
  const school = { defaultCode: 'mdxy', orgName: '明德学院', userMenu: [] }
  const ownGuide = async () => ({ default: '{{appName}}自己的指引' })
  Object.assign(agreementTexts, customerAgreements(school, { privacy: ownGuide }))
  expect(findConsentNotice()).toMatchObject({
    contentFirst: expect.stringContaining('感谢您选择明德学院！'),
    importentWord: '《用户协议》、《明德学院用户个人信息保护政策》',
  })
  expect(await read('privacy')).toBe('明德学院隐私指引\n明德学院自己的指引')
  const policy = await read('Protection')
  expect(policy).toContain('通过“我的”页面中“基础功能”里的“意见反馈”申请注销账号')
  expect(policy).not.toMatch(/\{\{|undefined|Vardel/)
})
