// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import AdPopup from './ad-popup.vue'

const PageLayer = { props: ['show'], template: '<div v-if="show"><slot /></div>' }
const show = (adDetailItem: object) =>
  mount(AdPopup, { props: { adDetailItem }, global: { stubs: { PageLayer } } })

it.each([
  [{ showState: '0', posterUrl: '/poster.png' }, true],
  [{ showState: '1', posterUrl: '/poster.png' }, false],
  // Some have nothing but the icon that floats over the page.
  [{ showState: '0', iconUrl: '/icon.png' }, false],
])('%o pops up: %s', (advert, isShown) => {
  expect(show(advert).find('img').exists()).toBe(isShown)
})

it('leaves the page free when the poster does not arrive, and comes back with another one', async () => {
  const popup = show({ showState: '0', posterUrl: '/gone.png' })
  await popup.get('img').trigger('error')
  expect(popup.find('img').exists()).toBe(false)
  await popup.setProps({ adDetailItem: { showState: '0', posterUrl: '/next.png' } })
  expect(popup.find('img').exists()).toBe(true)
})
