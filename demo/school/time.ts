import dayjs from 'dayjs'

/**
 * The platform's one clock. Tests move it, and `now` and `today` go along. The school's records don't: their days are
 * counted from the real today, so that they are fresh whenever one looks, and a lesson of today is over tomorrow.
 */
let ahead = 0

/** Goes on from this time; without one it is right again. */
export const setClock = (time?: string) => {
  ahead = time === undefined ? 0 : dayjs(time).valueOf() - Date.now()
}

const MOMENT = 'YYYY-MM-DD HH:mm:ss'

export const now = () => dayjs(Date.now() + ahead).format(MOMENT)
export const today = () => now().slice(0, 10)

/** So many minutes from now: when something asked for now will be done. */
export const fromNow = (minutes: number) => dayjs(now()).add(minutes, 'minute').format(MOMENT)

/** In milliseconds, as countdowns take it. */
export const instant = (moment: string) => dayjs(moment).valueOf()

/** From today on; 0 for a day that has passed. */
export const daysUntil = (date: string) => Math.max(0, dayjs(date).diff(today(), 'day'))

/** A day counted from today, as "yyyy-MM-dd HH:mm:ss": `day(-1, '19:30')` is yesterday evening. */
export const day = (offset: number, time = '00:00') =>
  `${dayjs().add(offset, 'day').format('YYYY-MM-DD')} ${time.length === 5 ? `${time}:00` : time}`

/** The date alone. */
export const date = (offset: number) => day(offset).slice(0, 10)

/** A moment counted from now in minutes, for what is live whenever one looks. */
export const minutes = (offset: number) => dayjs().add(offset, 'minute').format('YYYY-MM-DD HH:mm:00')

/** So many minutes after a moment. */
export const later = (moment: string, minutes: number) => dayjs(moment).add(minutes, 'minute').format(MOMENT)

/** For fields that the app shows as they come: without seconds. */
export const shown = (moment: string) => moment.slice(0, 16)

export interface Slot {
  startTime: string
  endTime: string
}

/** A lesson of today that is under way whenever one looks. */
export function running(): Slot {
  const minute = Math.floor((dayjs().hour() * 60 + dayjs().minute()) / 30) * 30
  const clock = (minutes: number) => dayjs().startOf('day').add(minutes, 'minute').format(MOMENT)
  const endTime = minute + 60 < 24 * 60 ? clock(minute + 60) : day(0, '23:59:59')
  return { startTime: clock(Math.max(0, minute - 30)), endTime }
}

export const evening = (offset: number): Slot => ({
  startTime: day(offset, '19:30'),
  endTime: day(offset, '21:00'),
})
export const morning = (offset: number): Slot => ({
  startTime: day(offset, '08:30'),
  endTime: day(offset, '10:00'),
})

/** 0 not started, 1 under way, 2 over. */
export const stateOfSlot = ({ startTime, endTime }: Slot) =>
  now() < startTime ? 0 : now() <= endTime ? 1 : 2
