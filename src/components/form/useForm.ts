import { computed, reactive, shallowRef, watch, type Ref, type ShallowRef } from 'vue'
import { logFault, refusalText } from '@/kernel_module/tools/failure'
import { useLoads } from '@/kernel_module/tools/pages/page'
import { usePageContent, type PageContent } from '@/kernel_module/tools/pages/pageContent'
import type { Proof, Mark } from '@/kernel_module/tools/calls/sendOnce'
import { useSending } from '@/kernel_module/tools/calls/sending'
import { useDraft } from '@/kernel_module/tools/pages/draft'
import { leadOnFrom, topPage, usePageRecord, type OpenPage } from '@/phone/pages'
import { hideToast, showToast } from '@/phone/screen'

/** What a field says as long as the test fails; without a test it must be filled. */
export type Rule<Values> = readonly [
  field: keyof Values & string,
  complaint: string,
  isRight?: (values: Values) => boolean,
]

interface CommonOptions<Values extends object> {
  /** the fields and what stands in them at first */
  values: Values
  /** in the order in which they speak: one complaint at a time */
  rules?: readonly Rule<Values>[]
  /** what was typed stays when it fails */
  send: (values: Values) => unknown
  /** The fields are still filled in after a reload. Leaving the page drops them. Not for passwords and codes. */
  isKept?: boolean
  /**
   * The same, and these texts are also there at the next visit, until they are sent. Only for text typed for something
   * new, such as a comment; never for choices or for the fields of a stored record.
   */
  draft?: readonly (keyof Values & string)[]
  /** Where the fields are kept, if the page has such a form for each of several things. */
  keptAt?: string
  /** Remembers what is on its way where nothing typed is kept: whoever opens the page again goes on from there. */
  mark?: Mark
  /** What follows on the page, once the platform has it; the button waits for it. */
  done?: () => unknown
  /** Where the form leads on. Who has left it by then stays where they are, and sees there what has changed. */
  next?: () => unknown
  /** the word by which the gateway names a field when it refuses the form; '' takes any refusal */
  refusals?: Partial<Record<keyof Values & string, string>>
}

type ProofOf<Values> = Proof | ((sent: Values) => Proof)

/** One that changes a record looks there by itself when its answer was lost. */
interface ChangingOptions<Values> {
  /** What is there already. Asked for once: nothing typed is ever replaced. */
  load: () => Promise<Partial<Values> | null>
  proof?: ProofOf<Values>
}

/** How to find out about a form whose answer was lost. */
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

/** What `app-form` needs of a form. */
export interface SentForm {
  complaint: Readonly<ShallowRef<Complaint | undefined>>
  isSending: Readonly<Ref<boolean>>
  submit: () => Promise<void>
  /** what the form waits for before it shows its fields */
  loaded?: PageContent<unknown>
}

function isFilled(value: unknown): boolean {
  if (typeof value === 'string') return !!value.trim()
  return Array.isArray(value) ? value.length > 0 : value === 0 || !!value
}

/** Codes come as text or as number, and what is empty in several ways. */
const textOf = (value: unknown): string =>
  typeof value === 'object' && value ? JSON.stringify(value) : String(value ?? '')

/** The values of a form, what is wrong with them, and their way to the gateway. */
export function useForm<Values extends object>(options: FormOptions<Values>) {
  type Field = keyof Values & string
  const { load, rules = [], send, done, next, refusals = {}, isKept, draft: lasting, keptAt, mark } = options
  const values = reactive(options.values) as Values
  const complaint = shallowRef<Complaint>()

  const holds = ([field, , isRight]: Rule<Values>) => (isRight ? isRight(values) : isFilled(values[field]))

  /** Looks at one field's rules or at all, and complains at the first that does not hold. */
  function check(only?: Field): boolean {
    const broken = rules.find((rule) => (!only || rule[0] === only) && !holds(rule))
    complaint.value = broken && { field: broken[0], message: broken[1], isSettled: () => holds(broken) }
    return !broken
  }

  /** For what only an answer shows. It goes as soon as something is changed. */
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
    // The request layer has shown it over the form.
    hideToast()
    complain(named[0] as Field, text)
  }

  const initial = { ...values }
  const draft = isKept || lasting ? useDraft(values, { place: keptAt, lasting }) : undefined

  /** The record says what has become of a change. */
  const recordHasIt: Proof = {
    isProcessed: async () => {
      const record: Partial<Values> = (await load?.()) ?? {}
      // Of one that was on its way when the app closed, what was typed is known before the rest of the form has come.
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

  /** Should the app close meanwhile, the page that opens again shows what has become of it. */
  const others = useSending(undefined, { failed: refuse })
  const isSending = computed(() => sending.isSending.value || others.isSending.value)

  async function sendBy({ run }: typeof others, action: () => unknown, proof: Proof): Promise<void> {
    const page = topPage.value
    await run(action, () => goOnFrom(page), proof)
  }

  /** For another button of the form, such as one that deletes; it has its own way to find out. */
  async function run(action: () => unknown, proof: Proof): Promise<void> {
    if (!isSending.value) await sendBy(others, action, proof)
  }

  async function submit(): Promise<void> {
    if (!isSending.value && check()) await sendBy(sending, () => send(values), proofNow())
  }

  /** Everything that a field's control is given: `<TextField v-bind="field('name')" label="姓名" />`. */
  const field = <Name extends Field>(name: Name) => ({
    name,
    modelValue: values[name],
    'onUpdate:modelValue': (value: Values[Name]) => void (values[name] = value),
    error: complaint.value?.field === name ? complaint.value.message : undefined,
  })

  /** What the record knows of the fields; its other parts are not for sending. */
  function fill(record: Partial<Values>): Values {
    for (const name of Object.keys(values) as Field[]) values[name] = record[name] ?? values[name]
    draft?.restore()
    return values
  }
  const loaded = load && usePageContent(async () => fill((await load()) ?? {}))
  if (loaded) useLoads(loaded, { once: true })

  return { values, field, check, complain, submit, run, complaint, isSending, loaded }
}
