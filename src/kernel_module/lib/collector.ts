import { watch } from 'vue'
import { topPage } from '@/phone/pages'
import { bus } from '@/phone/bus'
import { getStorage, setStorage } from '@/phone/storage'
import { config } from '../common/config'
import { hasConsent } from '../common/consent'

interface WaitingEvent {
  event: string
  time: number
  userId?: string
  properties: object
}

/** in milliseconds; collects events, so that they are sent together and don't compete with the user's requests */
const PAUSE = 2000

/**
 * The id of the user who caused the events. Stored, so that it survives a restart; the end of the session removes it.
 */
const USER = 'trackedUser'

let isStarted = false
let timer: ReturnType<typeof setTimeout> | undefined
let waiting: WaitingEvent[] = []

/** Ignores errors: a lost event doesn't matter to the user. */
function send(): void {
  clearTimeout(timer)
  timer = undefined
  if (!waiting.length) return
  const body = JSON.stringify(waiting)
  waiting = []
  fetch(config.saServerUrl, { method: 'POST', body, mode: 'no-cors', keepalive: true }).catch(() => {})
}

function track(event: string, properties: object = {}): void {
  if (!config.saServerUrl || !hasConsent()) return
  const userId = getStorage(USER) || undefined
  waiting.push({ event, time: Date.now(), userId, properties: { ...properties } })
  timer ??= setTimeout(send, PAUSE)
}

const here = () => ({ route: topPage.value?.route })

/** A control's text may contain a name, number or address. So only report its `data-name`, or its kind. */
function reportTap({ target }: Event): void {
  const control = (target as Element).closest?.('button, a, [role=button], [role=tab]')
  if (!control) return
  const { name } = control.closest<HTMLElement>('[data-name]')?.dataset ?? {}
  track('tap', { ...here(), name, control: control.getAttribute('role') ?? control.localName })
}

/** The analytics client. It does nothing if the build sets no collector. */
export const $sa = {
  login: (id?: string) => setStorage(USER, id),
  track,
  /** Starts automatic reports: launch, background and foreground, pages, shares and taps. */
  start(): void {
    if (isStarted || !config.saServerUrl) return
    isStarted = true
    track('app_launch')
    watch(topPage, () => track('page_show', here()), { immediate: true })
    bus.on('share', () => track('page_share', here()))
    document.addEventListener('click', reportTap, { capture: true, passive: true })
    document.addEventListener('visibilitychange', () => {
      track(document.hidden ? 'app_hide' : 'app_show')
      if (document.hidden) send()
    })
  },
}
