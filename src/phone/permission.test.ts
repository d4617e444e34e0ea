/*
 * Checks that a permission is asked for once, that its answer is kept, and that it stays apart
 * from other permissions. The dialog is mocked, so `userSays` decides what the user answers.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { askPermission, isAllowed } from './permission'
import { showModal } from './screen'

vi.mock('./screen', () => ({ showModal: vi.fn() }))

const userSays = (confirm: boolean) => vi.mocked(showModal).mockResolvedValue({ confirm, cancel: !confirm })

beforeEach(() => {
  localStorage.clear()
  vi.mocked(showModal).mockReset()
})

test.each([true, false])('the user is asked once, and the answer %s is kept', async (answer) => {
  expect(await isAllowed('writePhotosAlbum')).toBe(false)
  userSays(answer)
  expect(await askPermission('writePhotosAlbum')).toBe(answer)
  // With the opposite answer waiting, a second dialog would change the result.
  userSays(!answer)
  expect(await askPermission('writePhotosAlbum')).toBe(answer)
  expect(await isAllowed('writePhotosAlbum')).toBe(answer)
  expect(showModal).toHaveBeenCalledOnce()
})

test("an answer about the album doesn't affect notifications", async () => {
  userSays(false)
  await askPermission('writePhotosAlbum')
  // Notifications count as allowed here without having been asked for.
  expect(await isAllowed('notifications')).toBe(true)
})
