/*
 * Checks that a place heard offline survives a failed report, unless the backend knows a place
 * that this phone never sent.
 */
import { expect, it, vi } from 'vitest'
import { postJson } from '@/kernel_module/api/api'
import { Failure } from '@/kernel_module/tools/failure'
import { keepPlace, tellPlace, untoldPlace } from './heardPlace'

vi.mock('@/kernel_module/api/api')
vi.mock('@/kernel_module/tools/calls/session', () => ({ currentUser: () => ({ id: 'L' }) }))

const at = (pastTimeStamp: number) => ({ ebookId: '9', chapterId: '1', sectionId: '2', pastTimeStamp })
const book = (pastTimeStamp: number) => ({ id: '9', title: '书', ...at(pastTimeStamp) })

it.each([
  ['a report whose response was lost', 20, 50],
  ['a report that never arrived', 10, 50],
  ['a report from another phone', 30, undefined],
])('keeps or drops the offline position after %s', async (_, known, goesOn) => {
  // Starts the list of possible backend places with second 10. The failed report adds 20, so 10
  // and 20 keep second 50, while 30 drops it.
  untoldPlace('9', book(10))
  vi.mocked(postJson).mockRejectedValueOnce(new Failure('unanswered'))
  await tellPlace(at(20)).catch(() => {})
  keepPlace(at(50))
  expect(untoldPlace('9', book(known)).pastTimeStamp).toBe(goesOn)
})
