// @vitest-environment happy-dom
import { flushPromises, mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { sendPhoneCode } from '@/kernel_module/api/login'
import { Failure } from '@/kernel_module/tools/failure'
import CodeField from './code-field.vue'

vi.mock('@/kernel_module/api/login')

test('the next code is available after a minute, or at once if none was sent', async () => {
  // The first request fails and the second succeeds, so one mounted field shows both outcomes.
  vi.mocked(sendPhoneCode).mockRejectedValueOnce(new Failure('unanswered')).mockResolvedValueOnce(null)
  const button = mount(CodeField, { props: { mobile: '13800000001' } }).get<HTMLButtonElement>('.send-code')
  await button.trigger('click')
  await flushPromises()
  // No code went out, so there is no wait and the button can be used at once.
  expect([button.text(), button.element.disabled]).toEqual(['发送验证码', false])
  await button.trigger('click')
  await flushPromises()
  // Only a request that succeeded starts the wait, which disables the button and shows the seconds
  // left.
  expect([button.text(), button.element.disabled]).toEqual(['59s后重新验证', true])
})
