/*
 * Checks that unsent texts and request marks are stored by learner and by place, and expire. Each
 * `unsentAt` call reads the stored state anew, so a second call shows what the first one saved.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { unsentAt } from './unsent'

/**
 * Hoisted, because `vi.mock` runs before the imports. `unsentAt` reads the id when it is called,
 * so tests switch learners by changing it first.
 */
const user = vi.hoisted(() => ({ id: 'stu1' }))
vi.mock('./calls/session', () => ({ currentUser: () => user }))

afterEach(() => vi.useRealTimers())

test('keeps a typed text for its learner only, for thirty days', () => {
  vi.useFakeTimers({ now: new Date('2026-03-01') })
  unsentAt('feedback').keep('夜间模式太暗')
  unsentAt('chat/GROUP1').keep('老师好')

  user.id = 'stu2'
  expect(unsentAt('feedback').content()).toBeUndefined()
  unsentAt('feedback').keep('字太小')

  user.id = 'stu1'
  unsentAt('chat/GROUP1').remove()
  expect([unsentAt('feedback').content(), unsentAt('chat/GROUP1').content()]).toEqual([
    '夜间模式太暗',
    undefined,
  ])

  // 31 days after the text was kept, one more than the limit.
  vi.setSystemTime(new Date('2026-04-01'))
  expect(unsentAt('feedback').content()).toBeUndefined()
})

test('remembers a request under way until its outcome is known, with or without a text', () => {
  const { content, mark } = unsentAt('payout')
  mark.begin(['1'])
  expect([unsentAt('payout').mark.earlier(), content()]).toEqual([['1'], undefined])
  mark.end()
  expect(unsentAt('payout').mark.earlier()).toBeUndefined()

  unsentAt('feedback').keep('字太小')
  // An empty snapshot is still a mark; ending it must leave the text.
  unsentAt('feedback').mark.begin([])
  unsentAt('feedback').mark.end()
  expect(unsentAt('feedback').content()).toBe('字太小')
})
