/**
 * Inlined into the page's head, so keep it short. It requests the visitor's session and the first screen's data while
 * the app's code is still loading. The http layer passes these responses to the app's requests; a request without one
 * is sent as usual.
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
import {
  callerHeaders,
  clientHeaders,
  FORM,
  schoolOf,
  TIMEOUT,
  VISITOR_GRANT,
} from '@/kernel_module/tools/calls/callRules'
import type { UserInfo } from '@/kernel_module/tools/calls/session'
import { contentPath, FIRST_DRAWN } from '@/pages/pageHome/index/moduleContents'
import type { EarlyCall } from '@/phone/early'

const calls: EarlyCall[] = (window.earlyCalls = [])

function ask(method: string, path: string, header: Record<string, string>, body?: string) {
  const url = addressOf(settings.gateway) + path
  const answer = fetch(url, {
    method,
    body,
    headers: { 'content-type': FORM, ...header },
    signal: AbortSignal.timeout(TIMEOUT),
    cache: 'no-store',
  }).then(async (response) => ({ statusCode: response.status, data: await response.json(), header: {} }))
  calls.push({ method, url, authorization: header.Authorization, answer })
  const data = answer.then((early) => early.data)
  // The request that takes this response handles its failure. Until then, ignore it.
  data.catch(() => {})
  return data
}

const own = brand.defaultCode

async function visitor(): Promise<UserInfo> {
  const header = { ...callerHeaders({ ocode: own }), ...clientHeaders() }
  const { user, access_token } = await ask('POST', LOGIN, header, `grant_type=${VISITOR_GRANT}`)
  return { ...user, access_token }
}

async function askForFirstScreen() {
  const kept = JSON.parse(localStorage.getItem('userInfo') || '{}') as UserInfo
  // If the app was closed while the user was choosing a school, it starts with a visitor.
  const isKept = kept.access_token && (!kept.telphone || localStorage.getItem('hasLogin') === 'true')
  const user = isKept ? kept : await visitor()
  const ocode = schoolOf(user, own)
  if (!ocode || !user.access_token) return
  void ask('GET', getOrgInfoH5, callerHeaders({ ocode }))
  const header = callerHeaders({ ocode, oid: user.oid, token: user.access_token })
  const [firstTab] = settings.homeTabs ? settings.homeTabs.split(',') : brand.homeTabs
  if (firstTab === 'home') {
    const startPage = `${getOrgCardItems}?cardType=1&virtualHandleUserId=${user.virtualHandleUserId ?? ''}`
    const { data: modules } = await ask('GET', startPage, header)
    for (const path of modules.slice(0, FIRST_DRAWN).map(contentPath)) if (path) void ask('GET', path, header)
  } else if (firstTab === 'course') {
    void ask('GET', getSubscribeAuditVoList, header)
    void ask('GET', `${getTemplateList}?subscribeId=`, header)
  }
}

// Any other URL opens a page that loads its own data.
if (location.hash.length < 3) askForFirstScreen().catch(() => {})
