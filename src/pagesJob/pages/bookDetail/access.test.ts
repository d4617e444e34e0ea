/*
 * Checks where `keptPlace` lets a learner continue, by membership, stored section and stored
 * second. Each row overrides parts of one book with three sections in two chapters, and expects a
 * section id and a start second.
 */
import { expect, it, vi } from 'vitest'
import type { EbookRecord, EbookSection } from '@/kernel_module/api/paths'
import { $store } from '@/kernel_module/store'
import { flag } from '@/kernel_module/utils/util'
import { keptPlace } from './access'

// `isAllOpen` reads just this part of the store, so each case can set the membership by replacing
// it.
vi.mock('@/kernel_module/store', () => ({ $store: { user: { studyVip: {} } } }))
vi.mock('@/phone/screen')

const section = (id: string): EbookSection => ({ id, chapterId: '1', title: id, videoUrl: '', duration: 60 })
/**
 * Section 3 is in another chapter, so moving on from section 2 also crosses a chapter border.
 */
const chapterVOS = [
  { title: '一', sectionVOS: [section('1'), section('2')] },
  { title: '二', sectionVOS: [section('3')] },
]

/**
 * The stored '2' has to match the number 2, and the id comes back as a number.
 */
const numbered = [{ title: '一', sectionVOS: [1, 2].map((id) => ({ ...section(''), id: id as never })) }]

it.each<[string, isMember: boolean, kept: Partial<EbookRecord>, goesOn: [string | number, number]]>([
  ['a new book starts at its beginning', true, {}, ['1', 0]],
  ['a book continues where the learner stopped', true, { sectionId: '2', pastTimeStamp: 30 }, ['2', 30]],
  [
    'a book whose ids are numbers continues, too',
    true,
    { chapterVOS: numbered, sectionId: '2', pastTimeStamp: 30 },
    [2, 30],
  ],
  ['after a finished section, the next one starts', true, { sectionId: '2', pastTimeStamp: 60 }, ['3', 0]],
  [
    'after the last section, that section starts again',
    true,
    { sectionId: '3', pastTimeStamp: 59 },
    ['3', 0],
  ],
  [
    'after the membership has ended, the free section starts',
    false,
    { sectionId: '3', pastTimeStamp: 9 },
    ['1', 0],
  ],
  [
    'without a membership, the free section starts again after its end',
    false,
    { sectionId: '1', pastTimeStamp: 60 },
    ['1', 0],
  ],
])('%s', (_, isMember, kept, [id, seconds]) => {
  $store.user.studyVip = { state: flag(isMember) }
  // `kept` comes last so that a row can replace the chapters, too.
  const [next, from] = keptPlace({ id: '9', title: '书', chapterVOS, ...kept })
  expect([next.id, from]).toEqual([id, seconds])
})
