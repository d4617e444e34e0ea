// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest'
import { showToast } from '@/phone/screen'
import { backgroundSound, type Track } from '@/phone/sound'
import { setStorage } from '@/phone/storage'
import { useTracks } from './useTracks'

vi.mock('@/phone/screen')

const list = ['一', '二', '三'].map((name, at) => ({ id: String(at + 1), audio: `/${at + 1}.mp3`, name }))
const start = vi.spyOn(backgroundSound, 'start')
let events: Record<string, () => void>

beforeEach(() => {
  localStorage.clear()
  vi.mocked(showToast).mockClear()
  start.mockReset().mockResolvedValue()
  events = {}
  vi.spyOn(backgroundSound, 'on').mockImplementation((name, listener) => {
    events[name] = listener as () => void
    return () => {}
  })
})

const played = () => start.mock.calls.map(([{ src }]: [Track]) => src)

it('begins by itself under the name of the class and goes on to the last item', () => {
  const { go, current } = useTracks({ className: '护理', trialSeconds: 30, list })
  expect(start.mock.calls[0][0]).toMatchObject({ src: '/1.mp3', title: '护理', startTime: 30 })
  go(-1)
  expect(showToast).toHaveBeenLastCalledWith({ title: '已经是第一节了' })
  events.ended!()
  events.ended!()
  events.ended!()
  expect(played()).toEqual(['/1.mp3', '/2.mp3', '/3.mp3'])
  expect(showToast).toHaveBeenLastCalledWith({ title: '已经是最后一节了' })
  expect(current.value?.name).toBe('三')
})

it('plays a downloaded item from the phone, and from the network when the file is gone', async () => {
  setStorage('audioDownMap', { 2: { id: '2', url: 'saved/2.mp3', title: '二' } })
  const { changeMusic } = useTracks({ list })
  await changeMusic(list[1], 1)
  expect(played()).toEqual(['/1.mp3', 'saved/2.mp3'])
  start.mockRejectedValueOnce(new Error('gone'))
  await changeMusic(list[1], 1)
  expect(played().slice(2)).toEqual(['saved/2.mp3', '/2.mp3'])
})

it('is silent without items', () => {
  useTracks({})
  expect(start).not.toHaveBeenCalled()
})
