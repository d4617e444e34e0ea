// @vitest-environment happy-dom
import { effectScope, nextTick, reactive, type EffectScope } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { useDraft } from './draft'

/**
 * Hoisted because the mock factories run before the imports. The same `id` on the next `open`
 * means a reload, a higher one a new visit.
 */
const page = vi.hoisted(() => ({ id: 1, route: 'card', options: {} }))
vi.mock('@/phone/pages', () => ({ usePageRecord: () => page }))
vi.mock('../calls/session', () => ({ currentUser: () => ({ id: 'stu1' }) }))

beforeEach(() => {
  localStorage.clear()
  sessionStorage.clear()
})

const stored = { intro: '带过十年护考', phone: '13700000001' }

/** Opens the page and fills in the stored record. */
function open(record = stored, lasting: ('intro' | 'phone')[] = []) {
  // The scope plays the page: until it is stopped, `endVisit` doesn't run, so opening again acts
  // as a reload.
  const scope = effectScope()
  const values = reactive({ intro: '', phone: '' })
  const draft = scope.run(() => useDraft(values, { lasting }))!
  Object.assign(values, record)
  draft.restore()
  return { values, mark: draft.mark, reset: draft.reset, scope }
}

test('after a reload, only edited fields replace those of a record that has changed meanwhile', async () => {
  const { values } = open()
  values.intro = ''
  // The watcher that stores edits runs after the current tick.
  await nextTick()
  expect(open({ intro: '换了介绍', phone: '13700000002' }).values).toEqual({
    intro: '',
    phone: '13700000002',
  })
})

const endings: [how: string, end: (scope: EffectScope) => void][] = [
  ['the page is left', (scope) => scope.stop()],
  ['the app is closed', () => sessionStorage.clear()],
  ['a reload on another page is followed by a new visit', () => (page.id += 1)],
]

test.each(endings)('when %s, edits are dropped, unless they belong to a lasting text', async (_, end) => {
  const edited = { intro: '带过十二年护考', phone: '13911112222' }
  const { values, scope } = open(stored, ['intro'])
  Object.assign(values, edited)
  await nextTick()
  end(scope)
  const next = open(stored, ['intro'])
  expect(next.values).toEqual(edited)

  // Now `phone` is the one field that still differs from the record. It isn't lasting, so the end
  // of the visit drops the draft.
  next.values.intro = stored.intro
  await nextTick()
  end(next.scope)
  expect(open(stored, ['intro']).values).toEqual(stored)
})

test('an edit that failed to save after its page was left is there at the next visit, once', async () => {
  const first = open()
  first.values.intro = '带过十二年护考'
  await nextTick()
  // With a request under way, stopping the scope keeps the fields without a `pageId`, which lets
  // the next visit restore them although its id is new.
  first.mark.begin([])
  first.scope.stop()
  first.mark.end()
  page.id += 1

  const second = open()
  expect(second.values.intro).toBe('带过十二年护考')
  second.scope.stop()
  expect(open().values).toEqual(stored)
})

test("a text that was sent after its page was left doesn't come back", async () => {
  const { values, reset, scope } = open(stored, ['intro'])
  values.intro = '带过十二年护考'
  await nextTick()
  scope.stop()
  // The lasting text has outlived the scope and the watcher has stopped, so `reset` has to remove
  // the stored entry itself.
  reset()
  expect(values).toEqual(stored)
  expect(open(stored, ['intro']).values).toEqual(stored)
})
