import dayjs from 'dayjs'

/** A day counted from today, as "yyyy-MM-dd HH:mm:ss": `day(-1, '19:30')` is yesterday evening. */
export const day = (offset: number, time = '00:00') =>
  `${dayjs().add(offset, 'day').format('YYYY-MM-DD')} ${time.length === 5 ? `${time}:00` : time}`

/** The date alone. */
export const date = (offset: number) => day(offset).slice(0, 10)

/** A moment counted from now in minutes, for what is live whenever one looks. */
export const minutes = (offset: number) => dayjs().add(offset, 'minute').format('YYYY-MM-DD HH:mm:00')

export const now = () => dayjs().format('YYYY-MM-DD HH:mm:ss')
