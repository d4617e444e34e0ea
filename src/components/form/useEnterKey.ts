import { useEventListener, useMutationObserver } from '@vueuse/core'
import { watch, type Ref } from 'vue'

const isTyped = (control?: Element): control is HTMLInputElement => !!control?.matches('input, textarea')

/**
 * The keyboard's own key leads from line to line. Before a field that is not typed in it closes the keyboard, on the
 * last line it sends the form.
 */
export function useEnterKey(form: Readonly<Ref<HTMLElement | undefined>>): void {
  // The tick for the documents is no line of the form, nor is what can only be read.
  const controls = () => [
    ...(form.value?.querySelectorAll('[name]:not([type="checkbox"], [readonly])') ?? []),
  ]

  function label() {
    controls().forEach((control, at, all) => {
      // In a long text the key begins a new line.
      if (!isTyped(control) || control.matches('textarea')) return
      const next = all[at + 1]
      control.enterKeyHint = isTyped(next) ? 'next' : next ? 'done' : 'go'
    })
  }
  watch(form, label, { flush: 'post' })
  useMutationObserver(form, label, { childList: true, subtree: true })

  useEventListener(form, 'keydown', (event) => {
    const line = event.target as HTMLInputElement
    // While Chinese is being composed, the key belongs to the words on offer.
    if (event.key !== 'Enter' || event.isComposing || !line.matches('input[name]')) return
    if (line.enterKeyHint === 'go') return
    event.preventDefault()
    const all = controls()
    const next = all[all.indexOf(line) + 1]
    if (isTyped(next)) next.focus()
    else line.blur()
  })
}
