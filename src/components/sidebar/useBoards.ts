/*
 * Holds the state of the sidebar's boards. Boards and items load in parallel into separate refs,
 * and `groups` joins them by board id whichever arrives first. `status` becomes "loaded" only once
 * both are there. The loaders for plan classes and punch subjects also report where the learner
 * should start.
 */
import { computed, ref, shallowRef } from 'vue'
import type { Board, BoardItem } from '@/kernel_module/api/paths'
import { $store } from '@/kernel_module/store'
import { setStorage } from '@/phone/storage'
import {
  courseItems,
  planClasses,
  punchItems,
  sources,
  type ItemKind,
  type SourceName,
  type StartSubject,
} from './boardItems'

interface Reports {
  start: (subject: StartSubject) => void
  planClass: (planClass: BoardItem) => void
}

/** Plan classes belong to no board, so they appear under this one. */
const CLASSES = 'classes'

/** Loads the boards with their items, and finds the user's own board. */
export function useBoards(kind: ItemKind, source: SourceName, report: Reports) {
  const boards = shallowRef<Board[]>()
  const items = shallowRef<Record<string, BoardItem[]>>()
  const hasFailed = ref(false)
  const active = ref(0)

  // A function, so that each call reads the store afresh after the user's board has changed.
  const userBoard = () => $store.user.userInfo.sid
  const groups = computed(() =>
    (boards.value ?? []).map(({ id, sname, name }) => ({
      id,
      name: sname || name,
      list: items.value?.[id] ?? [],
    })),
  )
  // A failure outranks data from an earlier load.
  const status = computed(() => {
    if (hasFailed.value) return 'failed'
    return boards.value && items.value ? 'loaded' : 'loading'
  })

  async function loadPlanClasses() {
    const list = (await planClasses()) ?? []
    setStorage('getStuPlanClasses', list)
    setStorage('planclassesIds', list.map(({ planclassesId }) => planclassesId).join())
    const current = $store.user.curPlanclasses.planclassesId
    // The class used last may have left the list; then the first one is shown. An empty list
    // reports nothing.
    const shown = list.find(({ planclassesId }) => planclassesId === current) ?? list[0]
    if (shown) report.planClass(shown)
    return { [CLASSES]: list }
  }

  async function loadPunchSubjects() {
    const { items: subjects, start } = await punchItems(userBoard())
    if (start.subjectType) report.start(start)
    return subjects
  }

  const loaders = {
    learn: loadPlanClasses,
    punch: loadPunchSubjects,
    course: courseItems,
    recruit: sources[source].recruit,
  }

  async function getModelList() {
    boards.value =
      kind === 'learn' ? [{ id: CLASSES, name: '班级' }] : ((await sources[source].boards()) ?? [])
    // `findIndex` gives -1 for an unknown board, also for plan classes, whose only board has an id
    // of its own. The first board is active then.
    active.value = Math.max(
      0,
      boards.value.findIndex(({ id }) => id === userBoard()),
    )
  }

  async function getOrgCardItemsBySids() {
    items.value = (await loaders[kind]()) ?? {}
  }

  /** The request layer has shown the error; the drawer offers a retry. */
  async function load() {
    hasFailed.value = false
    // Waits for both requests even if one is rejected, so the other's result is still kept.
    const answers = await Promise.allSettled([getModelList(), getOrgCardItemsBySids()])
    hasFailed.value = answers.some(({ status }) => status === 'rejected')
  }

  return { groups, status, active, userBoard, load, getModelList, getOrgCardItemsBySids }
}
