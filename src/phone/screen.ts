/**
 * Toast, dialog, loading overlay and action sheet. What should be on the screen is state here; `screen-layer.vue`
 * draws it and is loaded with the first of them, so that the first screen does not wait for its controls.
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
  /** The question has nothing to do with the page, and stays when another one opens. */
  isOfApp?: boolean
}

export interface ModalAnswer {
  confirm: boolean
  cancel: boolean
}

/** A file on its way, which the loading overlay tells of. */
export interface Transfer {
  /** in per cent */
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
  /** `isOver`: what it waited for has come. It stays in sight for a moment, as another call may follow. */
  loading: undefined as { title: string; mask: boolean; isOver?: boolean } | undefined,
  transfers: [] as Transfer[],
  modals: [] as Question<ModalOptions, ModalAnswer>[],
  sheets: [] as Question<{ itemList: string[] }, number>[],
})

/** True from the first toast, dialog or overlay on. */
export const isScreenUsed = ref(false)

let lastId = 0
let toastTimer: ReturnType<typeof setTimeout> | undefined

/**
 * One that tells of work going on is taken away by whoever showed it: that hands back what takes away this toast, and
 * no other that has come in its place.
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

/** Gives touches back at once, before the overlay goes. */
export function endLoading(): void {
  if (screen.loading) Object.assign(screen.loading, { mask: false, isOver: true })
}

export function hideLoading(): void {
  screen.loading = undefined
}

interface Withdrawal<Answer> {
  /** what a question that is taken back is answered with */
  answer: Answer
  signal?: AbortSignal
  /** Another page takes it back. */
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
 * Several dialogs wait for one another. A question is cancelled when another page opens, or by `signal`; a message stays
 * until it has been read.
 */
export const showModal = (options: ModalOptions, signal?: AbortSignal): Promise<ModalAnswer> =>
  ask(screen.modals, options, {
    answer: { confirm: false, cancel: true },
    signal,
    isOfPage: options.showCancel !== false && !options.isOfApp,
  })

/** Takes away one whose news is over before anybody has read it. */
export function closeModal(content: string): void {
  screen.modals.find(({ options }) => options.content === content)?.answer({ confirm: false, cancel: true })
}

/** Answers with the index of the chosen item, -1 when the sheet was closed or another page has opened. */
export const showActionSheet = (options: { itemList: string[] }): Promise<number> =>
  ask(screen.sheets, options, { answer: -1, isOfPage: true })
