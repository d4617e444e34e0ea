import { reactive, watch } from 'vue'
import { useDraft } from '@/kernel_module/tools/pages/draft'
import { showToast } from '@/phone/screen'
import { useMentions, type Written } from './useMentions'
import { useOutbox, type Dispatch, type Outgoing } from './useOutbox'

export const LONGEST = 600

interface Field {
  /** whether a text that could not be sent may go back there */
  isFree: () => boolean
  /** told to whoever sends nothing */
  emptyText?: string
}

/** What somebody writes in a chat: half a message is there again when they come back, and what has not arrived waits. */
export function useWriting(
  place: string,
  dispatch: (message: Outgoing) => Dispatch,
  { isFree, emptyText = '输入为空' }: Field,
) {
  const written = reactive<Written>({ text: '', mentions: [] })
  useDraft(written, { place: `writing ${place}`, lasting: ['text', 'mentions'] })
  const mentions = useMentions(written)

  function takeBack({ messBody, mentions: known }: Outgoing): boolean {
    if (written.text || !isFree()) return false
    mentions.put(messBody, known)
    return true
  }
  const outbox = useOutbox(place, { dispatch, takeBack })
  watch(
    () => written.text,
    (text) => text || outbox.forgetTakenBack(),
    { immediate: true },
  )

  /** What stands in the field, or a ready phrase in its place. Texts that are too long stay until they are shorter. */
  function send(phrase?: string): boolean {
    const messBody = phrase ?? written.text
    if (!messBody.trim()) {
      showToast({ title: emptyText })
      return false
    }
    if (messBody.length > LONGEST) return false
    const known = mentions.take()
    const isMention = !phrase && known.length > 0
    outbox.post({ messBody, mentions: isMention ? known : [], kind: isMention ? 'AT' : '' })
    return true
  }

  return { written, mentions, outbox, send }
}
