import { onScopeDispose, shallowReactive, shallowRef, watchEffect } from 'vue'
import { upload } from '@/kernel_module/api/common'
import { onSessionEnd } from '@/kernel_module/store/sessionEnd'
import {
  findOutcome,
  hasArrivedSince,
  NoResult,
  sendOnce,
  type Proof,
  type Snapshot,
} from '@/kernel_module/tools/calls/sendOnce'
import { currentUser, inSession, sessionNumber } from '@/kernel_module/tools/calls/session'
import { logFault } from '@/kernel_module/tools/failure'
import { unsentAt } from '@/kernel_module/tools/unsent'
import { forgetFile, forgetOldFiles, keepFile } from '@/kernel_module/tools/unsentFiles'
import { loadImage } from '@/phone/canvas'
import { readFile } from '@/phone/files'
import type { Mention } from './useMentions'

export interface Outgoing {
  /** stays the same when the message is sent again */
  id: string
  /** the text, or a picture's `url`, `w`, `h` and `title` as JSON */
  messBody: string
  kind: '' | 'IMAGE' | 'AT'
  mentions: Mention[]
}

/** How a chat sends a message. Its page may be closed by then. */
export interface Dispatch {
  post: () => Promise<unknown>
  proof: Proof & {
    /**
     * Whether the chat shows the message, given the snapshot `before` it. Without this function, the outbox drops a
     * message as soon as the gateway has taken it.
     */
    isInChat?: (before: Snapshot) => boolean
  }
  /** runs once the backend has the message */
  done?: () => unknown
}

interface KeptLetter {
  message: Outgoing
  /** path of the picture on the phone */
  picture?: string
  /** Only while a request is under way: the snapshot from before it, or `null` if there is none. */
  sentAfter?: Snapshot | null
  /** Once the gateway has processed the message: the snapshot from before it. */
  takenAfter?: Snapshot
}

export interface Letter extends KeptLetter {
  state: 'sending' | 'unsure' | 'failed' | 'sent'
  /** After an attempt without a result, which may still arrive: the snapshot from before it. */
  lostAfter?: Snapshot | null
}

interface Chat {
  dispatch: (message: Outgoing) => Dispatch
  /** Puts a text back into the input field. Returns false if the field isn't free. */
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
  /** The letter whose text went back to the input field. Sent again unchanged, it's the same letter. */
  let takenBack: Letter | undefined

  function keep(): void {
    const kept = letters.value.map(({ state: _state, lostAfter: _lost, ...letter }) => letter)
    if (kept.length) unsent.keep(kept)
    else unsent.remove()
  }

  function change(letter: Letter, fields: Partial<Letter>): void {
    Object.assign(letter, fields)
    keep()
  }

  function add(letter: KeptLetter): Letter {
    const added = shallowReactive<Letter>({ ...letter, state: letter.takenAfter ? 'sent' : 'failed' })
    letters.value = [...letters.value, added]
    return added
  }

  function remove(letter: Letter): void {
    letters.value = letters.value.filter((one) => one !== letter)
    keep()
    if (letter.picture) void forgetFile(letter.picture)
  }

  /**
   * Sends messages in the order in which they were written, and never in the next user's name. The next message waits
   * until this one's request has ended (`left`), not until its outcome is known.
   */
  async function inTurn<T>(work: (left: () => void) => Promise<T>): Promise<T> {
    const turn = inSession(last)
    let left = () => {}
    last = new Promise((resolve) => (left = resolve))
    try {
      await turn
      return await work(left)
    } finally {
      left()
    }
  }

  /** While the outcome is unknown, the letter itself says so: a dialog would cover the chat. */
  function dispatchOf(letter: Letter): Dispatch {
    const { proof, ...dispatch } = chat.dispatch(letter.message)
    const { isProcessed } = proof
    if (!isProcessed) return { proof, ...dispatch }
    const ask = (before: Snapshot) =>
      isProcessed(before).catch((reason: unknown) => {
        // A slow check may fail long after the search for the message has ended.
        if (letter.state === 'sending') letter.state = 'unsure'
        throw reason
      })
    return { ...dispatch, proof: { ...proof, isProcessed: ask, isQuiet: true } }
  }

  /** Sends the message, unless an earlier attempt has arrived. Resolves to the snapshot from before it. */
  async function hand(letter: Letter, left: () => void): Promise<Snapshot> {
    const { post, proof, done } = dispatchOf(letter)
    let before = letter.lostAfter
    if (!(await hasArrivedSince(proof, letter.lostAfter))) {
      await sendOnce(() => inSession(post()).finally(left), proof, {
        begin(sentAfter) {
          before = sentAfter
          change(letter, { sentAfter })
        },
        end: () => change(letter, { sentAfter: undefined }),
        earlier: () => letter.sentAfter,
      })
    }
    await done?.()
    return before ?? []
  }

  /** For a letter that was under way when the app closed. */
  async function lookFor(letter: Letter): Promise<Snapshot> {
    const { proof, done } = dispatchOf(letter)
    const before = letter.sentAfter ?? null
    const isProcessed = await findOutcome(proof, before)
    change(letter, { sentAfter: undefined })
    if (!isProcessed) throw new NoResult(before)
    await done?.()
    return before ?? []
  }

  /** The messaging service may bring a message to the chat much later than the gateway has processed it. */
  function removeShown(): void {
    const sent = letters.value.filter(({ state }) => state === 'sent')
    const isShown = ({ message, takenAfter = [] }: Letter) =>
      chat.dispatch(message).proof.isInChat?.(takenAfter) ?? true
    // Messages go out in order: a chat that shows one has all before it, even if the gateway has changed their words.
    sent.slice(0, sent.findLastIndex(isShown) + 1).forEach(remove)
  }

  async function follow(letter: Letter, way: () => Promise<Snapshot>): Promise<void> {
    const begunIn = sessionNumber
    letter.state = 'sending'
    try {
      change(letter, { takenAfter: await way(), state: 'sent' })
      removeShown()
    } catch (reason) {
      // Keep the letter: its writer finds it again after signing in.
      if (sessionNumber !== begunIn) return
      logFault('message could not be sent', reason)
      letter.lostAfter = reason instanceof NoResult ? reason.before : undefined
      if (!letter.picture && chat.takeBack(letter.message)) {
        remove(letter)
        takenBack = letter
      } else letter.state = 'failed'
    }
  }

  const send = (letter: Letter) =>
    follow(letter, async () => {
      const { message, picture } = letter
      if (picture && !message.messBody) {
        const messBody = await inSession(uploaded(picture))
        change(letter, { message: { ...message, messBody } })
      }
      return inTurn((left) => hand(letter, left))
    })

  function post(message: Omit<Outgoing, 'id'>, picture?: string): void {
    const again = takenBack?.message.messBody === message.messBody ? takenBack : undefined
    if (again) takenBack = undefined
    const id = again?.message.id ?? newId()
    const letter = add({ message: { ...message, id }, picture })
    letter.lostAfter = again?.lostAfter
    keep()
    void send(letter)
  }

  async function postPicture(path: string): Promise<void> {
    post({ messBody: '', kind: 'IMAGE', mentions: [] }, await inSession(keepFile(path)))
  }

  for (const letter of (unsent.content() ?? []).map(add)) {
    if (letter.sentAfter !== undefined) void follow(letter, () => lookFor(letter))
  }

  const forgetTakenBack = () => (takenBack = undefined)
  return { chat, letters, post, postPicture, send, remove, removeShown, forgetTakenBack }
}

/** The outboxes of this session, by chat. They go on sending after their page has closed. */
const outboxes = new Map<string, ReturnType<typeof createOutbox>>()
onSessionEnd(() => outboxes.clear())

/**
 * Messages that the chat doesn't show yet. They survive a restart of the app until the chat shows them or they are removed;
 * a text that couldn't be sent goes back to the input field.
 */
export function useOutbox(place: string, chat: Chat) {
  if (!outboxes.size) void forgetOldFiles().catch(() => {})
  const outbox = outboxes.get(place) ?? createOutbox(place, { ...chat })
  outboxes.set(place, outbox)
  Object.assign(outbox.chat, chat)
  watchEffect(outbox.removeShown)
  onScopeDispose(() => {
    if (outbox.chat.takeBack === chat.takeBack) outbox.chat.takeBack = () => false
  })
  return outbox
}
