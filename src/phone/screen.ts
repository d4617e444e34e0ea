/**
 * Toast, dialog, loading overlay and action sheet. This module holds their state. `screen-layer.vue` renders it and
 * only loads when one is first used, which keeps the first page small.
 */
import { reactive, ref } from 'vue'
import { onPageChange } from './pages/stack'

export interface ToastOptions {
  title: string
  icon?: 'none' | 'success' | 'loading'
  duration?: number
  mask?: boolean
}

export interface ModalOptions {
  title?: string
  content: string
  showCancel?: boolean
  confirmText?: string
  cancelText?: string
  /** The question is not about the page, and stays open when another page opens. */
  isOfApp?: boolean
}

export interface ModalAnswer {
  confirm: boolean
  cancel: boolean
}

/** A running upload or download, whose progress the loading overlay shows. */
export interface Transfer {
  /** in percent */
  progress: number
  cancel: () => void
}

interface Question<Options, Answer> {
  id: number
  options: Options
  answer: (answer: Answer) => void
}

const TOAST_TIME = 2000

export const screen = reactive({
  toast: undefined as (ToastOptions & { id: number }) | undefined,
  /** `isOver`: the request has finished. The overlay stays for a moment, because another request may follow. */
  loading: undefined as { title: string; mask: boolean; isOver?: boolean } | undefined,
  transfers: [] as Transfer[],
  /** what permissions are for, while Android asks for them */
  reasons: [] as { title: string; text: string }[],
  modals: [] as Question<ModalOptions, ModalAnswer>[],
  sheets: [] as Question<{ itemList: string[] }, number>[],
})

/** Whether any toast, dialog or overlay has been shown yet. */
export const isScreenUsed = ref(false)

let lastId = 0
let toastTimer: ReturnType<typeof setTimeout> | undefined

/**
 * For a toast with the "loading" icon, the caller ends it: the returned function hides this toast, but not a newer one.
 */
export function showToast(options: ToastOptions & { icon: 'loading' }): () => void
export function showToast(options: ToastOptions): void
export function showToast({ duration = TOAST_TIME, ...options }: ToastOptions): () => void {
  isScreenUsed.value = true
  const id = ++lastId
  screen.toast = { ...options, id }
  clearTimeout(toastTimer)
  toastTimer = setTimeout(hideToast, duration)
  return () => {
    if (screen.toast?.id === id) hideToast()
  }
}

export function hideToast(): void {
  screen.toast = undefined
}

export function showLoading({ title, mask = false }: { title: string; mask?: boolean }): void {
  isScreenUsed.value = true
  screen.loading = { title, mask }
}

/** Unblocks touches at once, before the overlay disappears. */
export function endLoading(): void {
  if (screen.loading) Object.assign(screen.loading, { mask: false, isOver: true })
}

export function hideLoading(): void {
  screen.loading = undefined
}

interface Withdrawal<Answer> {
  /** the answer if the question is withdrawn */
  answer: Answer
  signal?: AbortSignal
  /** Opening another page withdraws the question. */
  isOfPage: boolean
}

function ask<Options, Answer>(
  questions: Question<Options, Answer>[],
  options: Options,
  withdrawn: Withdrawal<Answer>,
): Promise<Answer> {
  isScreenUsed.value = true
  return new Promise((resolve) => {
    const id = ++lastId
    const answer = (given: Answer) => {
      const at = questions.findIndex((question) => question.id === id)
      if (at >= 0) questions.splice(at, 1)
      stopWatching?.()
      resolve(given)
    }
    const withdraw = () => answer(withdrawn.answer)
    const stopWatching = withdrawn.isOfPage ? onPageChange(withdraw) : undefined
    questions.push({ id, options, answer })
    withdrawn.signal?.addEventListener('abort', withdraw)
  })
}

/**
 * Dialogs are shown one after the other. Opening another page or aborting `signal` cancels a question. A message stays
 * until the user has confirmed it.
 */
export const showModal = (options: ModalOptions, signal?: AbortSignal): Promise<ModalAnswer> =>
  ask(screen.modals, options, {
    answer: { confirm: false, cancel: true },
    signal,
    isOfPage: options.showCancel !== false && !options.isOfApp,
  })

/** Closes a message that is out of date before the user has read it. */
export function closeModal(content: string): void {
  screen.modals.find(({ options }) => options.content === content)?.answer({ confirm: false, cancel: true })
}

/** Resolves to the index of the chosen item, or -1 if the sheet was closed or another page opened. */
export const showActionSheet = (options: { itemList: string[] }): Promise<number> =>
  ask(screen.sheets, options, { answer: -1, isOfPage: true })
