import { useCourseStore } from './modules/course'
import { useNotificationStore } from './modules/notification'
import { useRootStore } from './modules/root'
import { useShareStore } from './modules/share'
import { useUserStore } from './modules/user'
import { onSessionEnd } from './sessionEnd'
import { useGlobalStore } from './timModules/global'

/**
 * The modules that the first screen needs. Import all others where they are used (`useLiveTabStore()`), so that they
 * load with the page.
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

/** Modules without personal data. */
const lasting: ModuleKey[] = ['share', 'global']

// Resets the other modules for the next user, to what is still in the phone's storage.
onSessionEnd((legacy) => {
  if (legacy === 'choices') return
  for (const key of keys) if (!lasting.includes(key)) $store[key].$reset()
})
