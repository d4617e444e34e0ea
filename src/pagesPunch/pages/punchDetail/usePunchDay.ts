import { computed, ref } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { onNewDay } from '@/kernel_module/tools/pages/newDay'
import { usePageContent } from '@/kernel_module/tools/pages/pageContent'
import { afterLongFirst, usePageList } from '@/kernel_module/tools/pages/pageList'
import { isYes, today } from '@/kernel_module/utils/util'
import { changeOption, usePageOptions, usePageRecord } from '@/phone/pages'

/** A theme on one of its days: the task, the learner's own check-in, and those of the others. */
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

  /** Another day's records must not stand under this one. */
  function show(wanted: string) {
    const isSame = day.value === wanted
    day.value = wanted
    return Promise.all(contents.map((content) => (isSame ? content.refresh() : content.restart())))
  }

  /** The calendar puts the day that was picked there among the page's options. */
  function load() {
    // Where the phone loads the page again tomorrow, it opens with that day's task.
    if (options.punchDay === today()) changeOption(page, 'punchDay')
    return show(options.punchDay || today())
  }

  /** Whoever was at today's task finds the new day's. */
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
