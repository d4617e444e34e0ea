// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import ChoiceList from './choice-list.vue'

// The second item has no name, so its row shows empty text, yet a click on it still emits the item
// itself.
test('one item without a name leaves the others in the list and can be chosen', async () => {
  const items: { id: string; name?: string }[] = [{ id: '1', name: '林知夏' }, { id: '2' }]
  const list = mount(ChoiceList<(typeof items)[0]>, { props: { items, nameOf: ({ name }) => name } })
  const rows = () => list.findAll('.choice-list button')
  expect(rows().map((row) => row.text())).toEqual(['林知夏', ''])
  await rows()[1].trigger('click')
  expect(list.emitted('choose')).toEqual([[{ id: '2' }]])
  // Only 林知夏 contains 知夏; the item with an undefined name drops out of the search without failing
  // it.
  await list.setProps({ text: '知夏' })
  expect(rows()).toHaveLength(1)
})
