// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import AppPicture from './app-picture.vue'

test('a picture that failed to load is requested again when the phone is back online', async () => {
  const picture = mount(AppPicture, { props: { src: 'https://school.test/a.png' } })
  await picture.get('img').trigger('error')
  expect(picture.find('img').exists()).toBe(false)
  // Only this event may bring the image back: nothing remounts the component or changes its `src`.
  // Vue renders in a later microtask, hence the wait before looking.
  window.dispatchEvent(new Event('online'))
  await picture.vm.$nextTick()
  expect(picture.get('img').attributes('src')).toBe('https://school.test/a.png')
})
