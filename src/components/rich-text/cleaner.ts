import { shallowRef } from 'vue'
import { untilLoaded } from '@/phone/appFiles'

type Sanitize = (html: string, isFromLearner?: boolean) => string

/** Makes formatted text safe. Undefined until its chunk has loaded; after that, every text shows at once. */
export const sanitize = shallowRef<Sanitize>()

let coming: Promise<Sanitize> | undefined

async function load(): Promise<Sanitize> {
  const code = await untilLoaded(() => import('./sanitizer'))
  return (sanitize.value = code.sanitize)
}

export const loadSanitizer = (): Promise<Sanitize> => (coming ??= load())
