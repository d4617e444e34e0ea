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

/** Events of one moment travel together, and not while the user waits for something. */
const PAUSE = 2000

/** Whose events these are. What is stored outlasts a restart, and goes when the session ends. */
const USER = 'trackedUser'

let isStarted = false
let timer: ReturnType<typeof setTimeout> | undefined
let waiting: WaitingEvent[] = []

/** Nobody waits for the collector, and nobody misses an event that it did not get. */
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

/** What a control says may be anybody's name, number or address: its own name in reports goes out, else only its kind. */
function reportTap({ target }: Event): void {
  const control = (target as Element).closest?.('button, a, [role=button], [role=tab]')
  if (!control) return
  const { name } = control.closest<HTMLElement>('[data-name]')?.dataset ?? {}
  track('tap', { ...here(), name, control: control.getAttribute('role') ?? control.localName })
}

/** The analytics client. Without a collector in the build's settings it does nothing. */
export const $sa = {
  login: (id?: string) => setStorage(USER, id),
  track,
  /** From now on it reports by itself, too: launch, coming and going of the app, pages, shares and taps. */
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
