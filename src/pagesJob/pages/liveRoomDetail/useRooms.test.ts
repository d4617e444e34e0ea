import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { getAction } from '@/kernel_module/api/api'
import { setStorage } from '@/phone/storage'
import { useRooms } from './useRooms'

vi.mock('@/kernel_module/api/api')

const SIZE = 6
const PAGES = 7
const paging = { size: SIZE, total: PAGES * SIZE }

/** The school leaves out the last room of each page. */
const roomsOf = (page: number) =>
  page > PAGES ? [] : Array.from({ length: SIZE - 1 }, (_, at) => ({ id: `${page}.${at}` }))

it('skips pages without new rooms, up to the last page', async () => {
  const asked: number[] = []
  vi.mocked(getAction).mockImplementation(async (_path, query) => {
    const { current } = query as { current: number }
    asked.push(current)
    return { ...paging, records: roomsOf(current) }
  })
  // The careers tab counts pages by their rooms, and takes these six for five.
  const listed = [1, 2, 3, 4, 5, 6].flatMap(roomsOf)
  setStorage('liveListSwiper', { ...paging, current: 5, records: listed })

  const { swiperList, swiperIndex } = useRooms(listed.at(-1)!.id)
  await flushPromises()
  expect(swiperList.value).toEqual([...listed, ...roomsOf(PAGES)])

  swiperIndex.value = swiperList.value.length - 1
  await flushPromises()
  expect(asked).toEqual([6, 7, 8])
})
