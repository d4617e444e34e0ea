import { computed, ref } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { onNewDay } from '@/kernel_module/tools/pages/newDay'
import { usePageContent } from '@/kernel_module/tools/pages/pageContent'
import { afterLongFirst, usePageList } from '@/kernel_module/tools/pages/pageList'
import { isYes, today } from '@/kernel_module/utils/util'
import { changeOption, usePageOptions, usePageRecord } from '@/phone/pages'

/** One day of a theme: the task, the learner's own check-in, and those of others. */
export function usePunchDay(themeId: string) {
  const options = usePageOptions('PUNCHDETAIL')
  const page = usePageRecord()
  const day = ref(options.punchDay || today())

  const asked = () => ({ themeId, punchDay: day.value })
  const theme = usePageContent(() => getAction(globel.punchGetThemeRecord, asked()), { empty: {} })
  const own = usePageContent(() => getAction(globel.getMyThemeRecord, asked()), { empty: {} })
  const others = usePageList(
    (at) => getAction(globel.getThemeRecordByPunchDayPage, { ...asked(), ...afterLongFirst(at) }),
    { size: 5 },
  )
  const contents = [theme, own, others]

  /** Clear the content if the day changes, so that it never shows the records of another day. */
  function show(wanted: string) {
    const isSame = day.value === wanted
    day.value = wanted
    return Promise.all(contents.map((content) => (isSame ? content.refresh() : content.restart())))
  }

  /** The calendar page passes the chosen day through this page's options. */
  function load() {
    // Don't keep today's date: if the phone reloads this page tomorrow, it should open that day's task.
    if (options.punchDay === today()) changeOption(page, 'punchDay')
    return show(options.punchDay || today())
  }

  /** At midnight, a learner on today's task moves to the new day's. */
  onNewDay((before) => {
    if (day.value !== before) return
    changeOption(page, 'punchDay')
    void load()
  })

  const state = computed(() => {
    const { nowThemePunchVo, isThemePunchRecord, isOverDue } = theme.data.value ?? {}
    if (!nowThemePunchVo) return 'free'
    if (isYes(isThemePunchRecord)) return 'done'
    return isYes(isOverDue) ? 'over' : 'open'
  })

  return { day, theme, own, others, state, show, load, isToday: () => day.value === today() }
}
