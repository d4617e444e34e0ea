// @vitest-environment happy-dom
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { interceptBack } from '@/phone/pages'
import PageLayer from './page-layer.vue'

/**
 * The mock factory below is hoisted above ordinary declarations, so the record it hands out must
 * be hoisted too.
 */
const page = vi.hoisted(() => ({ scroller: undefined as HTMLElement | undefined }))
vi.mock('@/phone/pages', () => ({
  usePageFrame: () => 'body',
  // Each layer gets the same record. useModalFocus counts open layers by it, so a test that leaves
  // one open would pass its count on to the next.
  usePageRecord: () => page,
  interceptBack: vi.fn(() => () => {}),
}))

beforeEach(() => {
  document.body.innerHTML = '<div><button>打开</button><input /><input readonly /></div>'
  page.scroller = document.querySelector('div')!
})

const openFrom = async (selector: string) => {
  const opener = document.querySelector<HTMLElement>(selector)!
  opener.focus()
  const layer = mount(PageLayer, {
    props: { show: true, 'onUpdate:show': (show: boolean) => layer.setProps({ show }) },
    slots: { default: '<button>选这个</button>' },
  })
  // The focus moves only after a nextTick, so it isn't in the layer right after mounting.
  await flushPromises()
  return { opener, layer }
}

it.each([
  ['button', true],
  ['input[readonly]', true],
  // Focusing it would open the phone's keyboard.
  ['input', false],
])('takes the focus from a %s and returns it: %s', async (selector, isBack) => {
  const { opener, layer } = await openFrom(selector)
  expect(document.activeElement?.getAttribute('role')).toBe('dialog')
  await layer.setProps({ show: false })
  expect(document.activeElement === opener).toBe(isBack)
})

it('also returns the focus when the layer disappears without being closed', async () => {
  const { opener, layer } = await openFrom('button')
  // show never turns false here, so the focus has to return through the clean-up of the
  // component's scope.
  layer.unmount()
  expect(document.activeElement).toBe(opener)
})

it('keeps the page below inert until the last layer has gone', async () => {
  const first = await openFrom('button')
  const second = await openFrom('button')
  // The count goes from 2 to 1, so the page stays inert. Unmounting the first layer brings it to
  // 0.
  await second.layer.setProps({ show: false })
  expect(page.scroller!.inert).toBe(true)
  first.layer.unmount()
  expect(page.scroller!.inert).toBe(false)
})

it('closes on "back"', async () => {
  const { layer } = await openFrom('button')
  // The handler that the layer registered last. Its true tells the caller that "back" has been
  // dealt with.
  const goBack = vi.mocked(interceptBack).mock.lastCall![0]
  expect(goBack()).toBe(true)
  expect(layer.emitted('update:show')).toEqual([[false]])
})
