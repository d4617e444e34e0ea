// @vitest-environment happy-dom
import { flushPromises, mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { STORAGEKEYS } from '@/kernel_module/common/baseInfo'
import { config } from '@/kernel_module/common/config'
import { $mRouter } from '@/kernel_module/common/router'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { $store } from '@/kernel_module/store'
import { Failure } from '@/kernel_module/tools/failure'
import { filters } from '@/kernel_module/tools/filters'
import { firstScreen } from '@/kernel_module/tools/firstScreen'
import { provideSession } from '@/kernel_module/tools/calls/session'
import { bus } from '@/phone/bus'
import { getStored } from '@/phone/storage'
import { hasCustomerService, openCustomerService } from '@/phone/wechat'
import CardComponent from './card-component.vue'
import TearchBtn from './tearch-btn.vue'

// Vitest hoists these calls above the imports, so the components below are already built on the
// mocked modules.
vi.mock('@/kernel_module/api/api')
vi.mock('@/kernel_module/lib/track')
vi.mock('@/phone/wechat')

/**
 * Navigation is recorded but doesn't happen. The clearAllMocks in beforeEach drops the recorded
 * calls and keeps these replacements.
 */
const push = vi.spyOn($mRouter, 'push').mockReturnValue()
const reLaunch = vi.spyOn($mRouter, 'reLaunch').mockReturnValue()

const global = { mocks: { $filters: filters } }
/**
 * Together with the endpoint and the id, this has to equal what contentPath builds for a module.
 * Otherwise the request counts as unanswered and is refused.
 */
const contents = '/b/material/wxapp/comCardItemRelaRevision'
/**
 * Responses by path. The mocked getAction reads this variable at the time of the call, so a test
 * can change an answer between two mounts or before a refresh.
 */
let answers: Record<string, unknown>

/**
 * Mounts a module as the start page would and waits in two steps: first for the code of a module
 * that is imported on demand, then for the promises of the requests it starts. In the other order,
 * such a module wouldn't have asked for anything yet.
 */
async function show(itemType: string, id = 'M') {
  const module = mount(CardComponent, { props: { item: { id, itemType, title: '标题' } }, global })
  await vi.dynamicImportSettled()
  await flushPromises()
  return module
}

// Load the modules first: on a busy machine this takes long, and shouldn't count towards a test's timeout.
beforeAll(() => Promise.all([firstScreen, import('./modules/laterModules')]), 120_000)

// Modules keep content between visits, so storage and store are renewed or else one test would
// show what another has loaded. The config is a shared object that outlives a test and has to be
// reset by hand.
beforeEach(() => {
  vi.clearAllMocks()
  localStorage.clear()
  setActivePinia(createPinia())
  config.checkStatus = false
  answers = {}
  vi.mocked(getAction).mockImplementation(async (path) => {
    // Asks for the key and not for a truthy value, so that a test can also answer with null, 0 or
    // an empty text. Only a path without an entry fails.
    if (path in answers) return answers[path] as never
    throw new Failure('refused', '系统繁忙')
  })
})

// The type of a banner may be a number or a string. For 2009 the relationId holds the query as
// JSON: '{"a":1}' becomes { a: 1 }, while 'a=1' can't be parsed and the tap opens nothing, as with
// the unknown type 4711.
it.each([
  [
    { relationType: 2004, relationId: '7' },
    { route: $mRoutesConfig.SALEDETAIL, query: { id: '7' } },
  ],
  [
    { relationType: '2005', relationId: '7' },
    { route: $mRoutesConfig.productDetails, query: { id: '7' } },
  ],
  [
    { relationType: '2009', relationId: '{"a":1}', relationUrl: '/pages/x' },
    { route: '/pages/x', query: { a: 1 } },
  ],
  [{ relationType: '2009', relationId: 'a=1', relationUrl: '/pages/x' }, undefined],
  [{ relationType: '4711', relationId: '7' }, undefined],
])('opens the page of a banner: %j', async (banner, page) => {
  answers[`${contents}/getCommonBanners/M`] = { commonBannerVos: [{ bannerUrl: '/a.png', ...banner }] }
  const module = await show('ActivityBannerRevision')
  await module.get('button').trigger('click')
  // Compares the whole list of calls, so a second push would fail the test as well.
  expect(push.mock.calls).toEqual(page ? [[page]] : [])
})

it('a refresh reloads only what changes and what failed to load', async () => {
  answers[`${contents}/getRecommendOld/M`] = { matMarketingProductVos: [] }
  answers[`${contents}/getMats/M`] = { matList: [{ id: '1', title: '好文' }] }
  await show('Recommend')
  await show('MatListRevision')
  const failed = await show('JobStoreListRevision')
  // These answers are set only now, after the job stores were refused, because that module has to
  // be in its failed state when the refresh comes.
  answers[globel.getStuCurrentIntegral] = 338
  answers[globel.getMissionCenter] = { records: [] }
  const points = await show('IntegralCenterRevision')
  answers[globel.getStuCurrentIntegral] = 278
  answers[`${contents}/getJobStores/M`] = { jobStoreVos: [{ id: '1', title: '简历模板' }] }

  // Forgets the requests of the four mounts, so that the list below holds just those of the
  // refresh. The answers stay in force.
  vi.mocked(getAction).mockClear()
  bus.emit('updataIndex')
  await flushPromises()
  // The second to last part of a path names its endpoint: '.../getJobStores/M' gives
  // 'getJobStores'. The articles of getMats are missing here because they had loaded and a refresh
  // leaves them alone.
  expect(vi.mocked(getAction).mock.calls.map(([path]) => path.split('/').at(-2))).toEqual([
    'getRecommendOld',
    'getJobStores',
    'integralGood',
  ])
  expect(points.text()).toContain('278')
  expect(failed.text()).toContain('简历模板')
})

it('shows the tasks of the last visit until the new ones arrive', async () => {
  const task = { id: '1', brief: '', isJump: 1, type: 1104, jumpUrl: '/pages/tab/job/index' }
  answers['/b/marketing/wxapp/missionCenter/page'] = {
    records: [
      { ...task, title: '读一篇好文' },
      { ...task, id: '2', title: '连续听课', isJump: '0' },
    ],
  }
  const first = await show('IntegralCenterRevision')
  // Of the two tasks only the first has a button, since the second says isJump '0'. The flag comes
  // as a number or as a string.
  expect(first.findAll('.point-task button')).toHaveLength(1)
  await first.get('.point-task button').trigger('click')
  await vi.waitFor(() =>
    expect(reLaunch).toHaveBeenCalledWith({ route: task.jumpUrl, query: { type: 'read' } }),
  )

  // From here on every request is refused, so the title can only come from what the first visit
  // kept.
  answers = {}
  expect((await show('IntegralCenterRevision')).text()).toContain('读一篇好文')
})

it("stores the school's description for the posters", async () => {
  // The first video has an empty url and is passed over in favour of '/film.mp4'. The missing
  // orgInfoText is stored as an empty text.
  const said = { orgName: '澄湖书院', orgLogo: '/logo.png', videoLink: [{ url: '' }, { url: '/film.mp4' }] }
  answers[globel.getOrgNameAndLabel] = said
  await show('OrgIntroRevision')
  await vi.waitFor(() => {
    const kept = getStored(STORAGEKEYS.orgNameAndLabel, {})
    expect(kept).toEqual({ ...said, orgInfoText: '', videoUrl: '/film.mp4' })
  })
})

it('shows an empty wallet as 0, and an unknown balance as --', async () => {
  const balance = async () => (await show('StuWallet')).get('.balance-card b').text()
  // Nothing is answered yet, so the request fails and the balance is unknown. An empty
  // canWithdrawMoney is an answer, and means 0.
  expect(await balance()).toBe('--')
  answers['/b/marketing/wxapp/accountStatement/accountStatementSum'] = { canWithdrawMoney: '' }
  expect(await balance()).toBe('0')
})

it('renders nothing for unknown modules and for those hidden in review mode', async () => {
  // Names of modules are case-sensitive: 'Recommend' exists, 'recommend' doesn't. The comment is
  // what Vue leaves in place of a false v-if.
  expect((await show('recommend')).html()).toBe('<!--v-if-->')
  config.checkStatus = true
  for (const type of ['JobListRevision', 'JobLiveListRevision', 'EbookListRevision'])
    expect((await show(type)).html()).toBe('<!--v-if-->')
  // Hidden modules must not even ask for their content.
  expect(getAction).not.toHaveBeenCalled()
})

it('shows the contact button once the card has named a teacher', async () => {
  const button = mount(TearchBtn, { global })
  expect(button.find('button').exists()).toBe(false)

  provideSession($store.user)
  $store.user.SET_USERIFNO({ id: 'L', nickName: '晚风', photo: 'p.png' })
  await $store.user.setTeacherInfo({ imUserId: 'T', imGroupId: 'G' })
  vi.mocked(hasCustomerService).mockReturnValue(true)
  // The get throws if the button is still missing, so this line also proves that it has appeared.
  await button.get('button').trigger('click')
  expect(openCustomerService).toHaveBeenCalledWith(
    'udesk|晚风|p.png|customer^{"customer_token":"L","owner_id":"T","owner_group_id":"G"}|note^{}',
  )
})
