import { shallowReactive, shallowRef } from 'vue'

interface Letter {
  /** what the writer knows it by */
  text: string
  /** tells whether it went out */
  send: () => Promise<boolean>
  /** puts it back to where it was written; false where there is no room for it */
  takeBack?: () => boolean
}

/** What is on its way. What does not go out is taken back, or waits here for another try. */
export function useOutbox() {
  const letters = shallowRef<(Letter & { hasFailed: boolean })[]>([])

  async function deliver(letter: (typeof letters.value)[number]) {
    letter.hasFailed = false
    const isSent = await letter.send().catch(() => false)
    if (isSent || letter.takeBack?.()) letters.value = letters.value.filter((one) => one !== letter)
    else letter.hasFailed = true
  }

  function post(letter: Letter) {
    const posted = shallowReactive({ ...letter, hasFailed: false })
    letters.value = [...letters.value, posted]
    void deliver(posted)
  }

  return { letters, post, deliver }
}
