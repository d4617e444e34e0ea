import { shallowReactive, shallowRef } from 'vue'

interface Letter<Message> {
  message: Message
  /** Nobody is trying any more. */
  hasFailed: boolean
  /** Puts it back to where it was written; false where there is no room for it. */
  takeBack: () => boolean
}

/** Messages go out in the order in which they were written. One that does not is taken back, or waits for another try. */
export function useOutbox<Message>(send: (message: Message) => Promise<boolean>) {
  const letters = shallowRef<Letter<Message>[]>([])
  let last = Promise.resolve()

  function deliver(letter: Letter<Message>) {
    letter.hasFailed = false
    last = last.then(async () => {
      const isDone = (await send(letter.message)) || letter.takeBack()
      if (isDone) letters.value = letters.value.filter((one) => one !== letter)
      else letter.hasFailed = true
    })
  }

  function post(message: Message, takeBack: () => boolean = () => false) {
    const letter = shallowReactive({ message, takeBack, hasFailed: false })
    letters.value = [...letters.value, letter]
    deliver(letter)
  }

  return { letters, post, deliver }
}
