/**
 * To send a notification from the console or a test:
 * window.dispatchEvent(new CustomEvent('demo-push', { detail: { title, content, payload } }))
 * It appears at the top of the app and can be tapped.
 */
import { appFrame } from '../frame'
import type { PushMessage } from '../pushMessage'

type Tell = (message: PushMessage) => void

async function show(message: PushMessage, tap: Tell) {
  const [{ showNotify }] = await Promise.all([import('vant/es/notify'), import('vant/es/notify/style')])
  showNotify({
    message: `${message.title}\n${message.content}`.trim(),
    type: 'primary',
    duration: 6000,
    teleport: appFrame(),
    onClick: () => tap(message),
  })
}

/** Returns the id of this installation. */
export function startPush(receive: Tell, tap: Tell): string {
  window.addEventListener('demo-push', (event) => {
    const { title = '', content = '', payload } = (event as CustomEvent<Partial<PushMessage>>).detail
    const message = { title, content, payload }
    receive(message)
    void show(message, tap)
  })
  return `browser-${Date.now().toString(36)}`
}
