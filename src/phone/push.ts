/** Push notifications, which only phone apps receive. */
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

/** Push services only carry text, so a record arrives as JSON. */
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
  // Registering doesn't ask the user for permission. The app asks later, when it has something to notify them of.
  await PushNotifications.register()
}

function start() {
  if (isStarted) return
  isStarted = true
  if (isNative()) {
    startOnPhone().catch((error: unknown) => console.warn('push notifications are not available', error))
    return
  }
  const receive = (message: PushMessage) => tell(receivers, message)
  const tap = (message: PushMessage) => tell(tappers, message)
  clientId = standIns()?.startPush(receive, tap) ?? ''
}

/** The push service's id for this installation. Empty until the service has assigned one, and always in a browser. */
export function getClientId(): string {
  start()
  return clientId
}

/** Calls the listener for messages that arrive while the app runs. Returns the function that removes it. */
export function onPushReceive(listener: Listener): () => void {
  start()
  receivers.add(listener)
  return () => receivers.delete(listener)
}

/** Calls the listener for notifications that the user taps, including the one that started the app. */
export function onPushTap(listener: Listener): () => void {
  start()
  tappers.add(listener)
  return () => tappers.delete(listener)
}

/** Sets the number on the app's icon; 0 removes it. Does nothing on iPhones that don't allow notifications. */
export async function setBadge(count: number): Promise<void> {
  if (isNative()) {
    const { Badge } = await import('@capawesome/capacitor-badge')
    // An iPhone asks only once. `set` would ask to allow the number alone, and notifications would never appear.
    if ((await Badge.checkPermissions()).display === 'granted') await Badge.set({ count })
    return
  }
  await navigator.setAppBadge?.(count)
}
