/** Only for the type check: fails if one of the expected errors doesn't occur. */
import { usePageOptions, type OptionsByPage } from '@/phone/pages'
import { pack, routerBackRefreshLastPage } from '../utils/util'
import { $goto, $mRouter } from './router'
import { $mRoutesConfig, type RouteKey } from './routes'

const lesson = { classesId: '1', scheduleId: '2' }
const more: Record<string, unknown> = {}

void function taken() {
  $goto('EXAM', { id: 1, ...lesson, redoExam: true, url: pack('https://a.test'), knowId: undefined })
  $mRouter.push({ route: $mRoutesConfig.EXAM, query: lesson })
  $mRouter.push({ route: '/pages/from/elsewhere', query: { anything: 1 } })
}

void function refused() {
  // @ts-expect-error unknown parameter
  $goto('EXAM', { examID: 1 })
  // @ts-expect-error unknown parameters from an object
  $goto('MUSIC', { id: 1, ...lesson })
  // @ts-expect-error an object without any known parameter
  $goto('MUSIC', lesson)
  // @ts-expect-error an object that may contain anything
  $goto('EXAM', more)
  // @ts-expect-error a page without parameters
  $goto('FEEDBACK', { id: 1 })
  // @ts-expect-error a text that must be packed
  $goto('EXAM', { url: 'https://a.test' })
  // @ts-expect-error a text that must not be packed
  $goto('EXAM', { id: pack('1') })
  // @ts-expect-error the router checks parameters, too
  $mRouter.redirectTo({ route: $mRoutesConfig.MUSIC, query: lesson })
  // @ts-expect-error no page accepts this parameter
  routerBackRefreshLastPage({ addressID: 1 })
  // @ts-expect-error unknown parameter
  return usePageOptions('EXAM').examID
}

/** Every entry belongs to a page. */
void ((row: Exclude<keyof OptionsByPage, RouteKey | `/${string}`>): never => row)
