// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { topPage } from '@/phone/pages'
import { showToast } from '@/phone/screen'
import { backgroundSound, type Track } from '@/phone/sound'
import { setStorage } from '@/phone/storage'
import { downloadOf } from './downloads'
import Music from './music.vue'
import { useOwnSound } from './useOwnSound'
import { useTracks } from './useTracks'

// Automocking turns showToast into a recorded no-op, which is what the toast assertions read.
vi.mock('@/phone/screen')
vi.mock('@/phone/pages', async (importOriginal) => {
  // vi.mock is hoisted above the imports, so the factory can't use the ref imported at the top and
  // loads its own.
  const { ref } = await import('vue')
  // topPage starts out equal to the record from usePageRecord, so a lesson counts as in sight
  // until show() names another page.
  return { ...(await importOriginal<object>()), topPage: ref('lesson'), usePageRecord: () => 'lesson' }
})
const show = (page: string) => Object.assign(topPage, { value: page })

const list = ['一', '二', '三'].map((name, at) => ({ id: String(at + 1), audio: `/${at + 1}.mp3`, name }))
const start = vi.spyOn(backgroundSound, 'start')
/** All lessons listen to the same player. */
let listeners: [name: string, listener: () => void][]
/**
 * Takes the place of the player's own address. goOnElsewhere compares it with the downloaded
 * file's address to find out which of the two has just failed.
 */
let src = ''
vi.spyOn(backgroundSound, 'src', 'get').mockImplementation(() => src)

beforeEach(() => {
  localStorage.clear()
  vi.mocked(showToast).mockClear()
  start.mockReset().mockImplementation(async (track) => {
    src = track.src
  })
  listeners = []
  vi.spyOn(backgroundSound, 'on').mockImplementation((name, listener) => {
    // Handlers are only collected here. Nothing fires until a test calls tell, and handlers of
    // several lessons in one test pile up side by side.
    listeners.push([name, listener as () => void])
    return () => {}
  })
})

const tell = (event: string) => listeners.forEach(([name, listener]) => name === event && listener())
/**
 * Lists what was asked for, not what succeeded: a start that rejects is in here too.
 */
const played = () => start.mock.calls.map(([{ src }]: [Track]) => src)

it('starts by itself with the class name as title, and continues to the last item', () => {
  const { go, current } = useTracks({ className: '护理', trialSeconds: 30, list })
  expect(start.mock.calls[0][0]).toMatchObject({ src: '/1.mp3', title: '护理', startTime: 30 })
  go(-1)
  expect(showToast).toHaveBeenLastCalledWith({ title: '已经是第一节了' })
  // The first two move the index from 0 to 2. The third finds no list[3], so it shows the toast
  // and leaves the index on the last item.
  tell('ended')
  tell('ended')
  tell('ended')
  expect(played()).toEqual(['/1.mp3', '/2.mp3', '/3.mp3'])
  expect(showToast).toHaveBeenLastCalledWith({ title: '已经是最后一节了' })
  expect(current.value?.name).toBe('三')
})

const keep = (id: string) => setStorage('audioDownMap', { [id]: { id, url: `saved/${id}.mp3`, title: id } })

it('plays a downloaded item from the phone; if the file is gone, it can be downloaded again', async () => {
  keep('2')
  const { changeMusic } = useTracks({ list })
  await changeMusic(list[1], 1)
  expect(played()).toEqual(['/1.mp3', 'saved/2.mp3'])
  // Rejects a single start. The catch in changeMusic then drops the download and starts the online
  // address, so this one call adds two entries to played().
  start.mockRejectedValueOnce(new Error('gone'))
  await changeMusic(list[1], 1)
  expect(played().slice(2)).toEqual(['saved/2.mp3', '/2.mp3'])
  expect(downloadOf(list[1])).toBeUndefined()
})

it('continues with the downloaded file when the connection is lost', async () => {
  keep('2')
  const { go, play } = useTracks({ list })
  go(1)
  // The player is at /2.mp3, not at the saved file, so the saved file is tried next. No await is
  // needed, because goOnElsewhere reaches start before it first waits.
  tell('error')
  expect(played()).toEqual(['/1.mp3', '/2.mp3', 'saved/2.mp3'])
  expect(showToast).not.toHaveBeenCalled()
  // The third item has no download, so its error ends in the toast.
  go(1)
  tell('error')
  expect(showToast).toHaveBeenLastCalledWith({ title: '音频加载失败' })
  play()
  expect(played().slice(3)).toEqual(['/3.mp3', '/3.mp3'])
})

it('forgets a downloaded file that does not play, and continues online', async () => {
  keep('2')
  const { changeMusic } = useTracks({ list })
  await changeMusic(list[1], 1)
  // Now the player's address equals the saved one. That marks the download itself as broken, and
  // it is forgotten.
  tell('error')
  expect(played()).toEqual(['/1.mp3', 'saved/2.mp3', '/2.mp3'])
  expect(downloadOf(list[1])).toBeUndefined()
})

it('leaves the player to the lesson that started last, until the user plays this one again', () => {
  const first = useTracks({ list })
  useTracks({ list: [{ id: '9', audio: '/9.mp3', name: '九' }] })
  // Both lessons hear the event, but only the second one owns the player.
  tell('play')
  expect(first.isPlaying.value).toBe(false)
  tell('ended')
  expect(played()).toEqual(['/1.mp3', '/9.mp3'])
  first.play()
  tell('play')
  expect(played().at(-1)).toBe('/1.mp3')
  expect(first.isPlaying.value).toBe(true)
})

it('skips from the start position before the length is known', async () => {
  const seek = vi.spyOn(backgroundSound, 'seek').mockReturnValue()
  const player = mount(Music, {
    props: { currentAudio: { trialSeconds: 30, list } },
    global: { stubs: { AppPicture: true, SheetPanel: true, SoundProgress: true } },
  })
  // 30 seconds of trialSeconds plus 15 gives 45, although no length has been reported.
  await player.get('[aria-label="前进15秒"]').trigger('click')
  expect(seek).toHaveBeenLastCalledWith(45)
})

it('starts the next item only when its page is visible again', () => {
  useTracks({ list })
  show('manuscript')
  // The index moves on at once, but start waits until topPage is this lesson's page again.
  tell('ended')
  expect(played()).toEqual(['/1.mp3'])
  show('lesson')
  expect(played()).toEqual(['/1.mp3', '/2.mp3'])
})

it('its speed does not affect other sounds', () => {
  useTracks({ list }).changeRate()
  expect(backgroundSound.rate).toBe(1.5)
  const book = useOwnSound({ isInSight: ref(true), ownTrack() {}, ended() {}, failed() {} })
  // The rate must be back at 1 as soon as begin has been called, since the next line doesn't wait
  // for it.
  void book.begin({ src: '/book.mp3' })
  expect(backgroundSound.rate).toBe(1)
})

it('plays nothing without items', () => {
  useTracks({})
  expect(start).not.toHaveBeenCalled()
})
