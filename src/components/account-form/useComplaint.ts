import { SERVER_FAILURE } from '@/kernel_module/tools/answers'
import { hideToast } from '@/phone/screen'
import { shallowRef, watch } from 'vue'

/**
 * What keeps a form from being sent: always one thing, at the field it is about. It goes as soon as something is
 * changed.
 */
export function useComplaint<Form extends object>(form: Form) {
  type Field = keyof Form
  const wrong = shallowRef<{ field?: Field; message?: string }>({})

  function settle(): void {
    wrong.value = {}
  }
  watch(form, settle)

  function complain(field: Field, message: string): void {
    wrong.value = { field, message }
  }

  /** What the gateway refuses stands at its field, too, instead of over the form. */
  function complainOf(field: Field, reason: unknown): void {
    if (typeof reason !== 'string' || !reason || reason.startsWith(SERVER_FAILURE)) return
    hideToast()
    complain(field, reason)
  }

  const errorOf = (field: Field) => (wrong.value.field === field ? wrong.value.message : undefined)

  return { complain, complainOf, settle, errorOf }
}
