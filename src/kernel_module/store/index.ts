import { useCourseStore } from './modules/course'
import { useNotificationStore } from './modules/notification'
import { useRootStore } from './modules/root'
import { useShareStore } from './modules/share'
import { useUserStore } from './modules/user'
import { onSessionEnd } from './sessionEnd'
import { useGlobalStore } from './timModules/global'

/**
 * What the first screen needs. Every other module is imported by whoever uses it (`useLiveTabStore()`), so that it
 * comes with its first user.
 */
const modules = {
  root: useRootStore,
  user: useUserStore,
  share: useShareStore,
  course: useCourseStore,
  global: useGlobalStore,
  notification: useNotificationStore,
}

type ModuleKey = keyof typeof modules
type Store = { readonly [Key in ModuleKey]: ReturnType<(typeof modules)[Key]> }

const keys = Object.keys(modules) as ModuleKey[]

export const $store = Object.defineProperties(
  {},
  Object.fromEntries(keys.map((key) => [key, { get: () => modules[key](), enumerable: true }])),
) as Store

/** Modules that know nothing of the person. */
const lasting: ModuleKey[] = ['share', 'global']

// All others begin anew with the next one, from what the phone's storage still has.
onSessionEnd((legacy) => {
  if (legacy === 'choices') return
  for (const key of keys) if (!lasting.includes(key)) $store[key].$reset()
})
