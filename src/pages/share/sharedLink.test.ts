// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'
import { wechat } from '@/kernel_module/common/wechat'
import { targetFields } from '@/kernel_module/utils/links'
import { parseAddress } from '@/phone/pages'
import { openLink } from './sharedLink'

/**
 * The space, "%" and "&" would break the query if a step encoded too little or decoded once too
 * often. The Chinese characters check that Base64 keeps text beyond ASCII.
 */
const shown = { route: '/pages/a', query: { title: '考点 100% & 更多' } }
vi.mock('@/phone/pages', async (original) => ({
  ...(await original<object>()),
  topPage: { value: { route: 'pages/a', options: { title: '考点 100% & 更多' } } },
}))

const optionsOf = (link: string) => parseAddress(link.split('#')[1]).options

it('opens the page of a shared link, whether the app or a web page inside WeChat created it', async () => {
  const { route, query } = targetFields(shown)
  expect(await openLink(optionsOf(`#/pages/share/share?route=${route}&query=${query}`))).toMatchObject(shown)

  // Set only now, so that the first half runs with the ordinary user agent.
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('Mobile MicroMessenger/8.0')
  const take = vi.fn<(card: { link: string }) => void>()
  const others = { hideMenuItems: take, onMenuShareTimeline: take, updateTimelineShareData: take }
  const bridge = { ...others, onMenuShareAppMessage: take, updateAppMessageShareData: take }
  // `ready` runs its callback at once, as no real bridge will ever report that it is ready.
  Object.assign(window, { wx: { ...bridge, ready: (then: () => void) => then() } })
  await wechat.share({ title: '考点' })
  // All bridge functions are one mock, so the last call must be one that carries a link.
  expect(await openLink(optionsOf(take.mock.lastCall![0].link))).toMatchObject(shown)
})
