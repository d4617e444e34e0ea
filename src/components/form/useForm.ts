import { computed, reactive, shallowRef, watch, type Ref, type ShallowRef } from 'vue'
import { logFault, refusalText } from '@/kernel_module/tools/failure'
import { useLoads } from '@/kernel_module/tools/pages/page'
import { usePageContent, type PageContent } from '@/kernel_module/tools/pages/pageContent'
import type { Proof, Mark } from '@/kernel_module/tools/calls/sendOnce'
import { useSending } from '@/kernel_module/tools/calls/sending'
import { useDraft } from '@/kernel_module/tools/pages/draft'
import { leadOnFrom, topPage, usePageRecord, type OpenPage } from '@/phone/pages'
import { hideToast, showToast } from '@/phone/screen'

/** The message appears while the test fails. Without a test, the field must be filled in. */
export type Rule<Values> = readonly [
  field: keyof Values & string,
  complaint: string,
  isRight?: (values: Values) => boolean,
]

interface CommonOptions<Values extends object> {
  /** the fields with their initial values */
  values: Values
  /** checked in this order; the form shows one error at a time */
  rules?: readonly Rule<Values>[]
  /** if it fails, the user's input stays */
  send: (values: Values) => unknown
  /** The fields are still filled in after a reload. Leaving the page drops them. Not for passwords and codes. */
  isKept?: boolean
  /**
   * Texts typed for something new, such as a comment. Until they are sent or emptied, the next visit has the whole form as it
   * was left. Never for choices or for the fields of a stored record.
   */
  draft?: readonly (keyof Values & string)[]
  /** Where the values are kept, if the page has such a form for each of several things. */
  keptAt?: string
  /** For a form that keeps no values: remembers a pending request, so that a reopened page can continue from there. */
  mark?: Mark
  /** Runs when the backend has processed the form. The button stays busy until it ends. */
  done?: () => unknown
  /** Opens the next page, unless the user has left this one by then. */
  next?: () => unknown
  /** for each field, the word that identifies it in the gateway's refusals; '' matches any refusal */
  refusals?: Partial<Record<keyof Values & string, string>>
}

type ProofOf<Values> = Proof | ((sent: Values) => Proof)

/** A form that changes a record reads it again if the response was lost. */
interface ChangingOptions<Values> {
  /** Loads the current values, once: it never overwrites the user's input. */
  load: () => Promise<Partial<Values> | null>
  proof?: ProofOf<Values>
}

/** A new record needs a `proof`: how to find out whether it was created if the response was lost. */
interface AddingOptions<Values> {
  load?: undefined
  proof: ProofOf<Values>
}

export type FormOptions<Values extends object> = CommonOptions<Values> &
  (ChangingOptions<Values> | AddingOptions<Values>)

interface Complaint {
  field: string
  message: string
  isSettled: () => boolean
}

/** What `app-form` needs from a form. */
export interface SentForm {
  complaint: Readonly<ShallowRef<Complaint | undefined>>
  isSending: Readonly<Ref<boolean>>
  submit: () => Promise<void>
  /** `app-form` shows the fields when this has loaded */
  loaded?: PageContent<unknown>
}

function isFilled(value: unknown): boolean {
  if (typeof value === 'string') return !!value.trim()
  return Array.isArray(value) ? value.length > 0 : value === 0 || !!value
}

/** The backend sends codes as text or as numbers, and has several empty values. */
const textOf = (value: unknown): string =>
  typeof value === 'object' && value ? JSON.stringify(value) : String(value ?? '')

/** A form's values, errors and submission. */
export function useForm<Values extends object>(options: FormOptions<Values>) {
  type Field = keyof Values & string
  const { load, rules = [], send, done, next, refusals = {}, isKept, draft: lasting, keptAt, mark } = options
  const values = reactive(options.values) as Values
  const complaint = shallowRef<Complaint>()

  const holds = ([field, , isRight]: Rule<Values>) => (isRight ? isRight(values) : isFilled(values[field]))

  /** Checks the rules of one field, or all, and shows the first error. */
  function check(only?: Field): boolean {
    const broken = rules.find((rule) => (!only || rule[0] === only) && !holds(rule))
    complaint.value = broken && { field: broken[0], message: broken[1], isSettled: () => holds(broken) }
    return !broken
  }

  /** Shows an error that only a response reveals. The next change removes it. */
  function complain(field: Field, message: string): void {
    complaint.value = { field, message, isSettled: () => true }
  }
  watch(values, () => {
    if (complaint.value?.isSettled()) complaint.value = undefined
  })

  function refuse(reason: unknown): void {
    logFault('form could not be sent', reason)
    const text = refusalText(reason)
    const named = text && Object.entries<string>(refusals).find(([, word]) => text.includes(word))
    if (!named) return
    // The request layer has shown the same text as a toast.
    hideToast()
    complain(named[0] as Field, text)
  }

  const initial = { ...values }
  const draft = isKept || lasting ? useDraft(values, { place: keptAt, lasting }) : undefined

  /** Reads the record again and compares it with the submitted values. */
  const recordHasIt: Proof = {
    isProcessed: async () => {
      const record: Partial<Values> = (await load?.()) ?? {}
      // After a restart, only the kept values are known: the record hasn't loaded yet.
      const sent: Partial<Values> = loaded?.data.value ? values : { ...draft?.content() }
      return (Object.keys(sent) as Field[]).every((name) => textOf(record[name]) === textOf(sent[name]))
    },
  }
  const proofNow = () => {
    const { proof = recordHasIt } = options
    const its = typeof proof === 'function' ? proof({ ...values }) : proof
    return { ...its, content: () => JSON.stringify(values) }
  }

  const markedPage = mark && usePageRecord()
  const sending = useSending(proofNow(), {
    failed: refuse,
    mark: mark ?? draft?.mark,
    onEarlierAttempt() {
      if (mark) return goOnFrom(markedPage)
      draft?.remove()
      if (loaded) void loaded.refresh()
      else Object.assign(values, initial)
      showToast({ title: '上次填写的内容已经提交成功' })
    },
  })

  async function goOnFrom(page?: OpenPage) {
    draft?.remove()
    await done?.()
    if (next) leadOnFrom(page, next)
  }

  /** Without a mark: if the app closes meanwhile, the reopened page shows the result anyway. */
  const others = useSending(undefined, { failed: refuse })
  const isSending = computed(() => sending.isSending.value || others.isSending.value)

  async function sendBy({ run }: typeof others, action: () => unknown, proof: Proof): Promise<void> {
    const page = topPage.value
    await run(action, () => goOnFrom(page), proof)
  }

  /** For another button of the form, such as one that deletes. It needs its own proof. */
  async function run(action: () => unknown, proof: Proof): Promise<void> {
    if (!isSending.value) await sendBy(others, action, proof)
  }

  async function submit(): Promise<void> {
    if (!isSending.value && check()) await sendBy(sending, () => send(values), proofNow())
  }

  /** The props of a field's component: `<TextField v-bind="field('name')" label="姓名" />`. */
  const field = <Name extends Field>(name: Name) => ({
    name,
    modelValue: values[name],
    'onUpdate:modelValue': (value: Values[Name]) => void (values[name] = value),
    error: complaint.value?.field === name ? complaint.value.message : undefined,
  })

  /** Copies only the form's fields from the record: the rest must not be sent. */
  function fill(record: Partial<Values>): Values {
    for (const name of Object.keys(values) as Field[]) values[name] = record[name] ?? values[name]
    draft?.restore()
    return values
  }
  const loaded = load && usePageContent(async () => fill((await load()) ?? {}))
  if (loaded) useLoads(loaded, { once: true })

  return { values, field, check, complain, submit, run, complaint, isSending, loaded }
}
