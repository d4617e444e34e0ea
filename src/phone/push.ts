/** Push notices, which only a phone app gets. */
import { isNative } from './device'
import type { PushMessage } from './pushMessage'
import { standIns } from './standIns'

export type { PushMessage } from './pushMessage'

type Listener = (message: PushMessage) => void

const receivers = new Set<Listener>()
const tappers = new Set<Listener>()

let clientId = ''
let isStarted = false

const tell = (listeners: Set<Listener>, message: PushMessage) =>
  listeners.forEach((listener) => listener(message))

/** Push services carry texts only, so a record arrives as JSON. */
function readPayload(data: unknown): unknown {
  const payload = (data as { payload?: unknown } | undefined)?.payload ?? data
  if (typeof payload !== 'string') return payload
  try {
    return JSON.parse(payload)
  } catch {
    return payload
  }
}

async function startOnPhone() {
  const { PushNotifications } = await import('@capacitor/push-notifications')
  const asMessage = ({ title = '', body = '', data }: { title?: string; body?: string; data: unknown }) => ({
    title,
    content: body,
    payload: readPayload(data),
  })
  await PushNotifications.addListener('registration', ({ value }) => {
    clientId = value
  })
  await PushNotifications.addListener('pushNotificationReceived', (notice) =>
    tell(receivers, asMessage(notice)),
  )
  await PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) =>
    tell(tappers, asMessage(notification)),
  )
  // Registering asks the user nothing: whether notices may be shown is asked for when there is somebody to tell something.
  await PushNotifications.register()
}

function start() {
  if (isStarted) return
  isStarted = true
  if (isNative()) {
    startOnPhone().catch((error: unknown) => console.warn('no push notices', error))
    return
  }
  const receive = (message: PushMessage) => tell(receivers, message)
  const tap = (message: PushMessage) => tell(tappers, message)
  clientId = standIns()?.startPush(receive, tap) ?? ''
}

/** The push service's name for this installation; empty until the service has given one, and always in a browser. */
export function getClientId(): string {
  start()
  return clientId
}

/** Messages that arrive while the app runs. Returns the call that ends the listening. */
export function onPushReceive(listener: Listener): () => void {
  start()
  receivers.add(listener)
  return () => receivers.delete(listener)
}

/** Notices that the user taps, the one that started the app included. */
export function onPushTap(listener: Listener): () => void {
  start()
  tappers.add(listener)
  return () => tappers.delete(listener)
}

/** The number on the app's icon; 0 takes it away. */
export async function setBadge(count: number): Promise<void> {
  if (isNative()) {
    const { Badge } = await import('@capawesome/capacitor-badge')
    return Badge.set({ count })
  }
  await navigator.setAppBadge?.(count)
}
