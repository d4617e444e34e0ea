// @vitest-environment happy-dom
/** Databases often have null where nothing has happened yet, and some services write "0" in place of false. */
import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { expect, test } from 'vitest'
import type { Component } from 'vue'
import ActivityItem from '@/components/activity-list/activity-item.vue'
import { filters } from '@/kernel_module/tools/filters'
import SaleState from './pagesCourse/components/sale-state/sale-state.vue'
import TestCard from './pagesLearn/components/test-card/test-card.vue'
import CouponItem from './pagesSystem/pages/coupon/coupon-item.vue'
import ProductOrder from './pagesSystem/pages/myOrder/product-order.vue'

/**
 * Mounts with a new Pinia each time, so no store state passes from one case to the next. The
 * filters are supplied as a mock because no app installs them here.
 */
function shown(component: Component, props: object): string {
  setActivePinia(createPinia())
  const global = { mocks: { $filters: filters }, stubs: { AppPicture: true } }
  return mount(component, { props, global }).html()
}

// The second row is the counterpart of the first: with the flag set, the same component shows the
// expired label.
test.each<[string, Component, Record<string, object>]>([
  ['立即使用', CouponItem, { item: {} }],
  ['已过期', CouponItem, { item: { isTimeOut: 1 } }],
  ['评价', ActivityItem, { item: { status: 1 } }],
  ['评价', ProductOrder, { item: { state: 6 } }],
])('shows "%s" if the record lacks the flags for no', (text, component, props) => {
  expect(shown(component, props)).toContain(text)
})

test('a test whose flags are "0" is neither locked nor done', () => {
  // "0" is a non-empty string and therefore truthy, so a plain truth check would treat all three
  // flags as set.
  const flags = { lock: '0', done: '0', testTime: '0' }
  expect(shown(TestCard, { test: { title: '周测', ...flags } })).not.toMatch(/未解锁|已完成|限时/)
  // Only `done` changes here, which proves that the label can appear and that the check above
  // doesn't pass for lack of it.
  expect(shown(TestCard, { test: { title: '周测', ...flags, done: 'Y' } })).toContain('已完成')
})

test('an offer is stamped as over only if its flag says so', () => {
  expect(shown(ActivityItem, { item: { isOver: 'N' } })).not.toContain('活 动 结 束')
  expect(shown(ActivityItem, { item: { isOver: 'Y' } })).toContain('活 动 结 束')
})

test('a sale whose end is the text "0" has no countdown', () => {
  expect(shown(SaleState, { end: '0' })).not.toContain('距活动结束')
  // One minute ahead, in milliseconds and as text like the "0" above, so only the value differs.
  expect(shown(SaleState, { end: `${Date.now() + 60_000}` })).toContain('距活动结束')
})
