import { useEventListener, useMutationObserver } from '@vueuse/core'
import { watch, type Ref } from 'vue'

const isTyped = (control?: Element): control is HTMLInputElement => !!control?.matches('input, textarea')

/**
 * Enter moves to the next line. If the next field isn't typed in, Enter closes the keyboard; on the last line it sends
 * the form.
 */
export function useEnterKey(form: Readonly<Ref<HTMLElement | undefined>>): void {
  // The consent tick is not a line of the form, nor are read-only fields.
  const controls = () => [
    ...(form.value?.querySelectorAll('[name]:not([type="checkbox"], [readonly])') ?? []),
  ]

  function label() {
    controls().forEach((control, at, all) => {
      // In a long text, Enter starts a new line.
      if (!isTyped(control) || control.matches('textarea')) return
      const next = all[at + 1]
      control.enterKeyHint = isTyped(next) ? 'next' : next ? 'done' : 'go'
    })
  }
  watch(form, label, { flush: 'post' })
  useMutationObserver(form, label, { childList: true, subtree: true })

  useEventListener(form, 'keydown', (event) => {
    const line = event.target as HTMLInputElement
    // While the user composes Chinese, Enter picks a proposed word.
    if (event.key !== 'Enter' || event.isComposing || !line.matches('input[name]')) return
    if (line.enterKeyHint === 'go') return
    event.preventDefault()
    const all = controls()
    const next = all[all.indexOf(line) + 1]
    if (isTyped(next)) next.focus()
    else line.blur()
  })
}
