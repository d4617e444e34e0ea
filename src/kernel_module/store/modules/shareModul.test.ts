/*
 * Checks what the share store does when responses arrive out of order. The mocked picture request
 * parks its `resolve` and `reject` in a map under the poster's address, so the test settles three
 * overlapping calls itself, the newest first.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { screen } from '@/phone/screen'
import { useShareModulStore } from './shareModul'

type Settle = { resolve: (size: object) => void; reject: (reason: unknown) => void }
const grounds = vi.hoisted(() => new Map<unknown, Settle>())
vi.mock('../../utils/share/posterRecords', () => ({
  loaders: { templateOne: async (params: object) => params },
  fetchCanvasInfo: (address: string) =>
    new Promise((resolve, reject) => grounds.set(address, { resolve, reject })),
}))

it('a late response for an earlier poster neither replaces the next one nor shows an error', async () => {
  setActivePinia(createPinia())
  const store = useShareModulStore()
  const ask = async (posterUrl: string) => {
    store.update({ currentTab: 'templateOne', titleList: [{ title: '模版一', type: 'templateOne' }] })
    store.clearCanvasDatas()
    store.update({ params: { posterUrl } })
    const answer = store.getCanvasData()
    // `getCanvasData` awaits an import and a loader before it asks for the picture, so the map
    // entry appears later than the call.
    await vi.waitFor(() => expect(grounds.has(posterUrl)).toBe(true))
    return { answer }
  }
  const slow = await ask('slow')
  const broken = await ask('broken')
  const next = await ask('new')
  grounds.get('new')!.resolve({ canvasWidth: 3 })
  await next.answer
  grounds.get('slow')!.resolve({ canvasWidth: 1 })
  grounds.get('broken')!.reject(new Error('no picture'))
  await slow.answer
  // An outdated call still rejects for its caller; `isLatest` suppresses just the toast.
  await expect(broken.answer).rejects.toThrow('no picture')
  expect(store.$state.templateOne_canvasData).toMatchObject({ posterUrl: 'new', canvasWidth: 3 })
  expect(screen.toast).toBeUndefined()
})
