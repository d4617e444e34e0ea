import { onScopeDispose, shallowReactive, shallowRef } from 'vue'
import { upload } from '@/kernel_module/api/common'
import { onSessionEnd } from '@/kernel_module/store/sessionEnd'
import { deliver, hasArrivedEarlier, type Arrival, type Known } from '@/kernel_module/tools/calls/arrival'
import { currentUser, inSession } from '@/kernel_module/tools/calls/session'
import { Failure, kindOf, logFault } from '@/kernel_module/tools/failure'
import { unsentAt } from '@/kernel_module/tools/unsent'
import { forgetFile, forgetOldFiles, keepFile } from '@/kernel_module/tools/unsentFiles'
import { loadImage } from '@/phone/canvas'
import { readFile } from '@/phone/files'
import type { Mention } from './useMentions'

export interface Outgoing {
  /** its own from the beginning, also when it goes out again */
  id: string
  /** the text, or a JSON text of a picture's `url`, `w`, `h` and `title` */
  messBody: string
  kind: '' | 'IMAGE' | 'AT'
  mentions: Mention[]
}

/** How a message leaves its chat. Its page may have gone by then. */
export interface Dispatch {
  post: () => Promise<unknown>
  arrival: Arrival
  /** once the platform has it */
  done?: () => unknown
}

interface KeptLetter {
  message: Outgoing
  /** where its picture lies on the phone */
  picture?: string
  /** What the platform had before, as long as the letter is on its way; `null` where nobody could say. */
  sentAfter?: Known | null
  /** What it had before the first try. */
  tried?: Known
}

export interface Letter extends KeptLetter {
  state: 'sending' | 'unsure' | 'failed'
}

interface Chat {
  dispatch: (message: Outgoing) => Dispatch
  /** Puts a text back to where it was written; false where there is no room for it. */
  takeBack: (message: Outgoing) => boolean
}

const newId = () => `${currentUser().id}-${Date.now().toString(36)}${Math.random().toString(36).slice(2)}`

async function uploaded(picture: string): Promise<string> {
  const file = await readFile(picture)
  const [{ url, fileName: title }, { width: w, height: h }] = await Promise.all([
    upload({ files: [{ file }] }),
    loadImage(picture),
  ])
  return JSON.stringify({ url, w, h, title })
}

function createOutbox(place: string, chat: Chat) {
  const unsent = unsentAt<KeptLetter[]>(`chat ${place}`)
  const letters = shallowRef<Letter[]>([])
  let last = Promise.resolve()
  /** A letter whose text stands in the field again: until that is emptied, it is the same one. */
  const takenBack = unsentAt<KeptLetter>(`taken back ${place}`)

  function keep(): void {
    const kept = letters.value.map(({ state: _state, ...letter }) => letter)
    if (kept.length) unsent.keep(kept)
    else unsent.remove()
  }

  function change(letter: Letter, fields: Partial<Letter>): void {
    Object.assign(letter, fields)
    keep()
  }

  function add(letter: KeptLetter): Letter {
    const added = shallowReactive<Letter>({ ...letter, state: 'failed' })
    letters.value = [...letters.value, added]
    return added
  }

  function remove(letter: Letter): void {
    letters.value = letters.value.filter((one) => one !== letter)
    keep()
    if (letter.picture) void forgetFile(letter.picture)
  }

  /**
   * Messages go out in the order in which they were written, and none in the name of the next person. The next one waits
   * until this one has `left`, not until its fate is known.
   */
  async function inTurn(work: (left: () => void) => Promise<unknown>): Promise<void> {
    const turn = inSession(last)
    let left = () => {}
    last = new Promise((resolve) => (left = resolve))
    try {
      await turn
      await work(left)
    } finally {
      left()
    }
  }

  /** While nobody knows, the letter itself says so: dialogs would cover the chat. */
  function dispatchOf(letter: Letter): Dispatch {
    const { arrival, ...dispatch } = chat.dispatch(letter.message)
    const { hasArrived } = arrival
    if (!hasArrived) return { arrival, ...dispatch }
    const ask = (before: Known) =>
      hasArrived(before).catch((reason: unknown) => {
        letter.state = 'unsure'
        throw reason
      })
    return { ...dispatch, arrival: { ...arrival, hasArrived: ask, isShown: true } }
  }

  async function hand(letter: Letter, left: () => void): Promise<void> {
    const { post, arrival, done } = dispatchOf(letter)
    await deliver(() => post().finally(left), arrival, {
      begin: (sentAfter) => change(letter, { sentAfter }),
      end: () => change(letter, { sentAfter: undefined }),
      tries: {
        get: () => letter.tried,
        set: (_what, tried) => change(letter, { tried }),
        delete: () => change(letter, { tried: undefined }),
        clear: () => change(letter, { tried: undefined }),
      },
    })
    await done?.()
  }

  /** For one that was on its way when the app closed. */
  async function lookFor(letter: Letter): Promise<void> {
    const { arrival, done } = dispatchOf(letter)
    const hasArrived = await hasArrivedEarlier(arrival, letter.sentAfter ?? null)
    change(letter, { sentAfter: undefined })
    if (!hasArrived) throw new Failure('refused')
    await done?.()
  }

  async function follow(letter: Letter, way: () => Promise<unknown>): Promise<void> {
    letter.state = 'sending'
    try {
      await way()
      remove(letter)
    } catch (reason) {
      // The letter is there for its writer when they sign in again.
      if (kindOf(reason) === 'ended') return
      logFault('message could not be sent', reason)
      if (!letter.picture && chat.takeBack(letter.message)) {
        remove(letter)
        takenBack.keep({ message: letter.message, tried: letter.tried })
      } else letter.state = 'failed'
    }
  }

  const send = (letter: Letter) =>
    follow(letter, async () => {
      const { message, picture } = letter
      if (picture && !message.messBody) {
        const messBody = await uploaded(picture)
        change(letter, { message: { ...message, messBody } })
      }
      await inTurn((left) => hand(letter, left))
    })

  function post(message: Omit<Outgoing, 'id'>, picture?: string): void {
    const known = takenBack.content()
    const again = known?.message.messBody === message.messBody ? known : undefined
    if (again) takenBack.remove()
    const id = again?.message.id ?? newId()
    const letter = add({ message: { ...message, id }, picture, tried: again?.tried })
    keep()
    void send(letter)
  }

  async function postPicture(path: string): Promise<void> {
    post({ messBody: '', kind: 'IMAGE', mentions: [] }, await inSession(keepFile(path)))
  }

  for (const letter of (unsent.content() ?? []).map(add)) {
    if (letter.sentAfter !== undefined) void follow(letter, () => lookFor(letter))
  }

  return { chat, letters, post, postPicture, send, remove, giveUp: takenBack.remove }
}

/** The outboxes that were opened in this session, by chat: what is on its way there goes on when its page is left. */
const outboxes = new Map<string, ReturnType<typeof createOutbox>>()
onSessionEnd(() => outboxes.clear())

/**
 * What has been written in a chat and has not arrived. It waits there, also beyond the app's end, until it is sent or
 * given up; a text that could not be sent goes back to the field.
 */
export function useOutbox(place: string, chat: Chat) {
  if (!outboxes.size) void forgetOldFiles().catch(() => {})
  const outbox = outboxes.get(place) ?? createOutbox(place, { ...chat })
  outboxes.set(place, outbox)
  Object.assign(outbox.chat, chat)
  onScopeDispose(() => {
    if (outbox.chat.takeBack === chat.takeBack) outbox.chat.takeBack = () => false
  })
  return outbox
}
