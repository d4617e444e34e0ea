// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { PAGE } from '@/phone/pages'
import { createHooks } from '@/phone/pages/hooks'
import { screen } from '@/phone/screen'
import * as wechat from '@/phone/wechat'
import ShareButton from './share-button.vue'

it('asks the page what to share after the learner has chosen where to', async () => {
  const shareToWechat = vi.spyOn(wechat, 'shareToWechat').mockResolvedValue()
  const hooks = createHooks()
  const describe = vi.fn(() => ({ title: '三月真题精讲', path: 'pages/share/share?route=a' }))
  hooks.add('share', describe)
  // The button gets its page by injection, so providing a record with these hooks is enough to
  // stand for an open page.
  const button = mount(ShareButton, { global: { provide: { [PAGE as symbol]: { hooks } } } })

  await button.trigger('click')
  // -1 chooses no target. The next click opens another sheet, and even then the page's hook hasn't
  // run.
  screen.sheets[0].answer(-1)
  await button.trigger('click')
  expect(describe).not.toHaveBeenCalled()
  screen.sheets[0].answer(0)
  // Sharing follows the answer asynchronously, so the test has to wait for the call.
  await vi.waitFor(() => expect(shareToWechat).toHaveBeenCalledOnce())
  expect(shareToWechat).toHaveBeenCalledWith(
    expect.objectContaining({ scene: 'WXSceneSession', ...describe() }),
  )
})
