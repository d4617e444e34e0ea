import type { Org } from '../../school/orgs'
import { membershipsOf } from '../../school/memberships'
import type { User } from '../../school/people'
import { moment, now } from '../../school/time'
import { id } from '../../school/ids'
import { kept } from '../../lib/state'
import { type Ebook, ebooksOf } from './books'

/** Where the user has stopped in a book. */
interface Visit {
  id: string
  book: Ebook
  sectionId: string
  seconds: number
  time: string
}

interface Reader {
  liked: Set<Ebook>
  /** both lists: latest first */
  shelf: Ebook[]
  visits: Visit[]
}

/** How many of the last visits were today. */
const TODAY = 3

/** Users with a reading membership have read a lot already, others nothing. */
export const readerOf = kept((org: Org) =>
  kept((user: User): Reader => {
    if (!membershipsOf(user).reading) return { liked: new Set(), shelf: [], visits: [] }
    // Leaves out the first book, so that the user can start it.
    const books = ebooksOf(org).slice(1, 15)
    const visits = books.map((book, at) => {
      const section = book.chapters.at(-1)!.sections[0]
      return {
        id: id(`visit${user.id}`, at + 1),
        book,
        sectionId: section.id,
        seconds: Math.round(section.duration / (2 + (at % 3))),
        time: at < TODAY ? now() : moment(-at, '21:10'),
      }
    })
    return { liked: new Set(books.slice(0, 4)), shelf: books.slice(0, 13), visits }
  }),
)

export function keepPlace({ visits }: Reader, book: Ebook, sectionId: string, seconds: number): void {
  const at = visits.findIndex((visit) => visit.book === book)
  const [before] = at < 0 ? [] : visits.splice(at, 1)
  visits.unshift({ id: before?.id ?? id(`visit${book.id}`, 1), book, sectionId, seconds, time: now() })
}
