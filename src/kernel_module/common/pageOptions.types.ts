/** For the type check alone: what is expected to be an error here must never pass. */
import { usePageOptions, type OptionsByPage } from '@/phone/pages'
import { $goto } from '../tools/pages/page'
import { pack, routerBackRefreshLastPage } from '../utils/util'
import { $mRouter } from './router'
import { $mRoutesConfig, type RouteKey } from './routes'

const lesson = { classesId: '1', scheduleId: '2' }
const more: Record<string, unknown> = {}

void function taken() {
  $goto('EXAM', { id: 1, ...lesson, redoExam: true, url: pack('https://a.test'), knowId: undefined })
  $mRouter.push({ route: $mRoutesConfig.EXAM, query: lesson })
  $mRouter.push({ route: '/pages/from/elsewhere', query: { anything: 1 } })
}

void function refused() {
  // @ts-expect-error a misnamed option
  $goto('EXAM', { examID: 1 })
  // @ts-expect-error one that comes with a record
  $goto('MUSIC', { id: 1, ...lesson })
  // @ts-expect-error one that has nothing for the page
  $goto('MUSIC', lesson)
  // @ts-expect-error a record that may hold anything
  $goto('EXAM', more)
  // @ts-expect-error a page that takes none
  $goto('FEEDBACK', { id: 1 })
  // @ts-expect-error a text that has to be packed
  $goto('EXAM', { url: 'https://a.test' })
  // @ts-expect-error one that must not be
  $goto('EXAM', { id: pack('1') })
  // @ts-expect-error the router asks for the same
  $mRouter.redirectTo({ route: $mRoutesConfig.MUSIC, query: lesson })
  // @ts-expect-error no page takes this back
  routerBackRefreshLastPage({ addressID: 1 })
  // @ts-expect-error the page reads no others
  return usePageOptions('EXAM').examID
}

/** Every row belongs to a page. */
void ((row: Exclude<keyof OptionsByPage, RouteKey | `/${string}`>): never => row)
