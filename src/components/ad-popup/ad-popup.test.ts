// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import AdPopup from './ad-popup.vue'

/**
 * Renders its slot only while `show` is true, so whether a dialog is found tells whether the popup
 * is open.
 */
const PageLayer = { props: ['show'], template: '<dialog v-if="show"><slot /></dialog>' }
const offer = (adDetailItem: object) =>
  mount(AdPopup, { props: { adDetailItem }, global: { stubs: { PageLayer } } })

it.each([
  [{ showState: '0', posterUrl: '/poster.png' }, true],
  [{ showState: '1', posterUrl: '/poster.png' }, false],
  // Some adverts have only a floating icon.
  [{ showState: '0', iconUrl: '/icon.png' }, false],
])('the advert %o pops up: %s', (advert, isOffered) => {
  // No load event has been fired here, so an image is found even though its poster has not loaded
  // yet.
  expect(offer(advert).find('img').exists()).toBe(isOffered)
})

it('appears only once its poster has loaded, and starts over with a new advert', async () => {
  const popup = offer({ showState: '0', posterUrl: '/late.png' })
  const isOpen = () => popup.find('dialog').exists()
  expect(isOpen()).toBe(false)
  // The image must be in the page while the dialog is still closed, or there would be nothing to
  // fire the event on.
  await popup.get('img').trigger('load')
  expect(isOpen()).toBe(true)
  await popup.setProps({ adDetailItem: { showState: '0', posterUrl: '/next.png' } })
  expect(isOpen()).toBe(false)
})
