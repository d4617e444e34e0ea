import { useClassesStore } from './modules/classes'
import { useCourseStore } from './modules/course'
import { useCourseCodeStore } from './modules/courseCode'
import { useLiveTabStore } from './modules/liveTab'
import { useMenchantStore } from './modules/menchant'
import { useMessageFilterStore } from './modules/messageFilter'
import { useNotificationStore } from './modules/notification'
import { useRootStore } from './modules/root'
import { useShareStore } from './modules/share'
import { useSubscribeSubjectStore } from './modules/subscribeSubject'
import { useUserStore } from './modules/user'
import { onSessionEnd } from './sessionEnd'
import { useGlobalStore } from './timModules/global'
import { usePlanClassesScheduleStore } from './timModules/planClassesSchedule'

/** A module joins the central store here; it is created when somebody first asks for it. */
const modules = {
  root: useRootStore,
  user: useUserStore,
  share: useShareStore,
  course: useCourseStore,
  courseCode: useCourseCodeStore,
  menchant: useMenchantStore,
  global: useGlobalStore,
  planClassesSchedule: usePlanClassesScheduleStore,
  messageFilter: useMessageFilterStore,
  classes: useClassesStore,
  liveTab: useLiveTabStore,
  subscribeSubject: useSubscribeSubjectStore,
  notification: useNotificationStore,
}

type ModuleKey = keyof typeof modules
type Store = { readonly [Key in ModuleKey]: ReturnType<(typeof modules)[Key]> }

const keys = Object.keys(modules) as ModuleKey[]

export const $store = Object.defineProperties(
  {},
  Object.fromEntries(keys.map((key) => [key, { get: () => modules[key](), enumerable: true }])),
) as Store

/** These know nothing of the person. */
const lasting: ModuleKey[] = ['share', 'global']

// All others begin anew with the next one, from what the phone's storage still has.
onSessionEnd((legacy) => {
  if (legacy === 'choices') return
  for (const key of keys) if (!lasting.includes(key)) $store[key].$reset()
})
