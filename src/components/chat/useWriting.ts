import { reactive, watch } from 'vue'
import { useDraft } from '@/kernel_module/tools/pages/draft'
import { showToast } from '@/phone/screen'
import { useMentions, type Written } from './useMentions'
import { useOutbox, type Dispatch, type Outgoing } from './useOutbox'

export const LONGEST = 600

interface Field {
  /** whether an unsent text may go back to the field */
  isFree: () => boolean
  /** toast when there is nothing to send */
  emptyText?: string
}

/** Writing in a chat: keeps half-written text for the next visit, and messages that haven't arrived. */
export function useWriting(
  place: string,
  dispatch: (message: Outgoing) => Dispatch,
  { isFree, emptyText = '输入为空' }: Field,
) {
  const written = reactive<Written>({ text: '', mentions: [] })
  useDraft(written, { place: `writing ${place}`, lasting: ['text'] })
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

  /** Sends the field's text, or `phrase` instead. A text that is too long stays in the field. */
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
