import dayjs from 'dayjs'

/**
 * The demo's clock. Tests can change it, which affects `now` and `today`. The records' dates don't change: they are
 * relative to the real date, so they always look current, and a test can let today's lessons end.
 */
let ahead = 0

/** Sets the clock, which continues from there. Without a time, it returns to the real time. */
export const setClock = (time?: string) => {
  ahead = time === undefined ? 0 : dayjs(time).valueOf() - Date.now()
}

const MOMENT = 'YYYY-MM-DD HH:mm:ss'

export const now = () => dayjs(Date.now() + ahead).format(MOMENT)
export const today = () => now().slice(0, 10)

/** This many minutes from now. */
export const fromNow = (minutes: number) => dayjs(now()).add(minutes, 'minute').format(MOMENT)

/** Milliseconds since 1970, for countdowns. */
export const instant = (moment: string) => dayjs(moment).valueOf()

/** 0 for past days. */
export const daysUntil = (date: string) => Math.max(0, dayjs(date).diff(today(), 'day'))

/** A day counted from today, as "yyyy-MM-dd HH:mm:ss": `day(-1, '19:30')` is yesterday evening. */
export const moment = (offset: number, time = '00:00') =>
  `${dayjs().add(offset, 'day').format('YYYY-MM-DD')} ${time.length === 5 ? `${time}:00` : time}`

/** Like `day`, without the time. */
export const day = (offset: number) => moment(offset).slice(0, 10)

/** This many minutes from the real time, for things that should always be live. */
export const minutes = (offset: number) => dayjs().add(offset, 'minute').format('YYYY-MM-DD HH:mm:00')

/** This many minutes after a moment. */
export const later = (moment: string, minutes: number) => dayjs(moment).add(minutes, 'minute').format(MOMENT)

/** Without seconds, for fields that the app shows unchanged. */
export const shown = (moment: string) => moment.slice(0, 16)

export interface Slot {
  startTime: string
  endTime: string
}

/** A time slot today that is always in progress. */
export function running(): Slot {
  const minute = Math.floor((dayjs().hour() * 60 + dayjs().minute()) / 30) * 30
  const clock = (minutes: number) => dayjs().startOf('day').add(minutes, 'minute').format(MOMENT)
  const endTime = minute + 60 < 24 * 60 ? clock(minute + 60) : moment(0, '23:59:59')
  return { startTime: clock(Math.max(0, minute - 30)), endTime }
}

export const evening = (offset: number): Slot => ({
  startTime: moment(offset, '19:30'),
  endTime: moment(offset, '21:00'),
})
export const morning = (offset: number): Slot => ({
  startTime: moment(offset, '08:30'),
  endTime: moment(offset, '10:00'),
})

/** 0: not started, 1: in progress, 2: over. */
export const stateOfSlot = ({ startTime, endTime }: Slot) =>
  now() < startTime ? 0 : now() <= endTime ? 1 : 2
