import { computed, ref, watch } from 'vue'
import { today } from '@/kernel_module/utils/util'
import { getDate, getWeek, isOutOfBounds, monthOf, type DayRecord, type Mark } from './engine'

export interface WeekStripProps {
  /** days with a dot */
  dotList?: readonly Mark[]
  /** the chosen day; a change moves the strip to its week */
  currentCheckedDay?: string
  /** later days can't be chosen */
  endDate?: string
  /** days with an activity, highlighted from that day on */
  activetyDays?: readonly string[]
  /** shows a check mark beside the chosen day */
  isChecked?: boolean
  checkedClass?: string
}

/** The payload of `selected-change`. */
export interface StripDay {
  fullDate: string
  time: Date
  show: boolean
  info?: Mark
  isActivity: boolean
}

/** State of a calendar that shows one week, starting on Monday. */
export function useWeekStrip(props: WeekStripProps, report: (day: StripDay) => void) {
  /** A day of the shown week; the title shows its month. */
  const anchor = ref(props.currentCheckedDay || today())
  const selectedDate = ref(anchor.value)
  const hasNext = ref(true)

  const weekAt = (offset: number): DayRecord[] =>
    getWeek(getDate(anchor.value, offset * 7), { firstDay: 1, marks: props.dotList, endDate: props.endDate })
  const days = computed(() => weekAt(0))

  const isActivity = (day: string) => day <= today() && !!props.activetyDays?.includes(day)

  function step(weeks: 1 | -1) {
    anchor.value = getDate(anchor.value, weeks * 7)
    // Compare the next week's Monday: the month's last days may be in a week of their own.
    const isNextPastEnd = !!props.endDate && monthOf(weekAt(1)[0].fullDate) > monthOf(props.endDate)
    hasNext.value = weeks < 0 || !isNextPastEnd
  }

  function choose({ fullDate, mark }: DayRecord) {
    if (fullDate === selectedDate.value || isOutOfBounds(fullDate, { endDate: props.endDate })) return
    selectedDate.value = fullDate
    report({
      fullDate,
      time: new Date(`${fullDate}T00:00:00`),
      show: true,
      info: mark,
      isActivity: isActivity(fullDate),
    })
  }

  watch(
    () => props.currentCheckedDay,
    (day) => {
      anchor.value = day || today()
      selectedDate.value = anchor.value
    },
  )
  // Compare the days as text: a page may pass a new array of the same days on every render.
  watch(
    () => props.activetyDays?.join(),
    () => {
      anchor.value = props.currentCheckedDay || today()
    },
  )

  return { anchor, selectedDate, hasNext, days, weekAt, isActivity, step, choose }
}
