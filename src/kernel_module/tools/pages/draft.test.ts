// @vitest-environment happy-dom
import { effectScope, nextTick, reactive } from 'vue'
import { expect, test, vi } from 'vitest'
import { useDraft } from './draft'

vi.mock('@/phone/pages', () => ({ usePageRecord: () => ({ route: 'card', options: {} }) }))
vi.mock('../calls/session', () => ({ currentUser: () => ({ id: 'stu1' }) }))

/** The page as it opens, and once the platform has told what it knows. */
function open(record: { intro: string; phone: string }) {
  const scope = effectScope()
  const values = reactive({ intro: '', phone: '' })
  const draft = scope.run(() => useDraft(values))!
  Object.assign(values, record)
  draft.restore()
  return { values, mark: draft.mark, leave: () => scope.stop() }
}

test('what was typed goes over a record that has changed meanwhile, and nothing else does', async () => {
  const first = open({ intro: '带过十年护考', phone: '13700000001' })
  first.values.intro = '带过十二年护考'
  await nextTick()
  first.leave()

  const second = open({ intro: '带过十年护考', phone: '13700000002' })
  expect(second.values).toEqual({ intro: '带过十二年护考', phone: '13700000002' })
  second.values.intro = '带过十年护考'
  await nextTick()
  second.leave()
  expect(open({ intro: '换了介绍', phone: '' }).values.intro).toBe('换了介绍')
})

test('a text that was emptied by a stray tap is there again, unless it has been sent so', async () => {
  const record = { intro: '带过十年护考', phone: '13700000001' }
  const first = open(record)
  first.values.intro = ''
  await nextTick()
  first.leave()
  const second = open(record)
  expect(second.values).toEqual(record)

  second.values.intro = ''
  await nextTick()
  second.mark.begin([])
  second.leave()
  expect(open(record).values.intro).toBe('')
})
