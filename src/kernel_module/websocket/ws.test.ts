// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { Ws } from './ws'

/** A server that accepts, refuses or closes connections when the test says so. */
const stomp = vi.hoisted(() => ({
  clients: [] as { connected: boolean; onConnect: () => void; onWebSocketClose: () => void }[],
}))
vi.mock('@stomp/stompjs', () => ({
  Client: class {
    connected = false
    constructor(options: object) {
      // Copies the callbacks onto the client, so that `accept` and `lose` can call them. Each
      // attempt to connect adds a client, and the tests count these.
      Object.assign(this, options)
      stomp.clients.push(this as never)
    }
    activate() {}
    deactivate() {}
    subscribe() {
      return { unsubscribe() {} }
    }
  },
}))

const accept = () => {
  const client = stomp.clients.at(-1)!
  client.connected = true
  client.onConnect()
}
/**
 * Takes the newest client by default. An older one can be passed to imitate a late close event.
 */
const lose = (client = stomp.clients.at(-1)!) => {
  client.connected = false
  client.onWebSocketClose()
}

beforeEach(() => {
  vi.useFakeTimers()
  // The hoisted list is shared by all tests, so it is emptied in place.
  stomp.clients.length = 0
})
afterEach(() => void vi.useRealTimers())

test('reconnects at once after a working connection was lost, but waits after a refusal', () => {
  const ws = new Ws()
  lose()
  // A connection that was never accepted is retried after 10,000 ms, not a millisecond earlier.
  vi.advanceTimersByTime(9999)
  expect(stomp.clients).toHaveLength(1)
  vi.advanceTimersByTime(1)
  expect(stomp.clients).toHaveLength(2)

  accept()
  lose()
  vi.advanceTimersByTime(0)
  expect(stomp.clients).toHaveLength(3)

  accept()
  lose(stomp.clients[0])
  vi.advanceTimersByTime(60_000)
  expect(stomp.clients, "an old client doesn't cause a reconnect").toHaveLength(3)

  // Disconnecting must also cancel the reconnect that this loss has just scheduled.
  lose()
  ws.disconnect()
  vi.advanceTimersByTime(60_000)
  expect(stomp.clients).toHaveLength(3)
})

test("doesn't reconnect in a tight loop if the server closes each connection soon", () => {
  const ws = new Ws()
  // A reconnect after every loss would make 61 clients in this minute. While no new one exists,
  // `accept` and `lose` reuse the last.
  for (let second = 0; second < 60; second++) {
    accept()
    lose()
    vi.advanceTimersByTime(1000)
  }
  expect(stomp.clients.length).toBeLessThan(15)
  ws.disconnect()
})

test('reconnects as soon as the phone is online, and calls `onConnect` each time', () => {
  const onConnect = vi.fn()
  const ws = new Ws({ onConnect })
  accept()
  expect(onConnect).toHaveBeenCalledTimes(1)
  lose()
  // The clock doesn't move here, so only the event can cause the second client.
  window.dispatchEvent(new Event('online'))
  expect(stomp.clients).toHaveLength(2)
  accept()
  expect(onConnect).toHaveBeenCalledTimes(2)

  ws.disconnect()
  window.dispatchEvent(new Event('online'))
  expect(stomp.clients).toHaveLength(2)
})
