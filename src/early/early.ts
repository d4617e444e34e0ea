/**
 * Runs in the page's head, while the app's code is still on its way: it asks for the visitor's session and for what
 * the first screen shows. The http layer hands these answers to the calls that want them; a call that finds none is
 * sent as ever. Kept to a few lines, because it is written into the page itself.
 */
import { brand } from '@brand/brand'
import {
  getOrgCardItems,
  getOrgInfoH5,
  getSubscribeAuditVoList,
  getTemplateList,
  LOGIN,
} from '@/kernel_module/api/paths'
import { addressOf, settings } from '@/kernel_module/common/settings'
import { contentPath, FIRST_DRAWN } from '@/pages/pageHome/index/moduleContents'
import type { EarlyCall } from '@/phone/early'

const TIMEOUT = 30_000
const FORM = 'application/x-www-form-urlencoded;charset=UTF-8'

const calls: EarlyCall[] = (window.earlyCalls = [])

function ask(method: string, path: string, header: Record<string, string>, body?: string) {
  const url = addressOf(settings.gateway) + path
  const answer = fetch(url, {
    method,
    body,
    headers: { 'content-type': FORM, device: 'mobile', ...header },
    signal: AbortSignal.timeout(TIMEOUT),
  }).then(async (response) => ({ statusCode: response.status, data: await response.json(), header: {} }))
  // Whoever takes the answer hears of a failure; until then nobody needs to.
  answer.catch(() => {})
  calls.push({ method, url, authorization: header.Authorization, answer })
  return answer.then(({ data }) => data)
}

interface User {
  access_token?: string
  ocode?: string
  licenseCode?: string
  virtualHandleUserId?: string
}

function storedUser(): User | undefined {
  const user = JSON.parse(localStorage.getItem('userInfo') || '{}') as User
  return user.access_token ? user : undefined
}

async function visitor(): Promise<User> {
  const Authorization = `Basic ${btoa(settings.clientCredential)}`
  const answer = await ask('POST', LOGIN, { Authorization }, 'grant_type=stu_app_anonymous')
  return { ...answer.user, access_token: answer.access_token }
}

async function askForFirstScreen() {
  const user = storedUser() ?? (await visitor())
  const ocode = brand.defaultCode || user.ocode || user.licenseCode
  if (!ocode || !user.access_token) return
  void ask('GET', getOrgInfoH5, { ocode })
  const header = { ocode, Authorization: `Bearer ${user.access_token}` }
  const [firstTab] = settings.homeTabs ? settings.homeTabs.split(',') : brand.homeTabs
  if (firstTab === 'home') {
    const startPage = `${getOrgCardItems}?cardType=1&virtualHandleUserId=${user.virtualHandleUserId ?? ''}`
    const { data: modules } = await ask('GET', startPage, header)
    for (const path of modules.slice(0, FIRST_DRAWN).map(contentPath)) if (path) void ask('GET', path, header)
  } else {
    void ask('GET', getSubscribeAuditVoList, header)
    void ask('GET', `${getTemplateList}?subscribeId=`, header)
  }
}

// Any other address opens another page, which asks for its own.
if (location.hash.length < 3) askForFirstScreen().catch(() => {})
