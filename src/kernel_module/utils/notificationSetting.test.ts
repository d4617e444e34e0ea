/*
 * Checks which prompt a user meets for each state of the permission. Spies replace the phone's
 * permission functions, while the modals in `screen` show whether the app asked and take the
 * answer. Unless a test overrides `isUndecided`, the user has already decided.
 */
import { expect, it, vi } from 'vitest'
import * as permission from '@/phone/permission'
import { screen } from '@/phone/screen'
import { notificationSetting } from './notificationSetting'

const isAllowed = vi.spyOn(permission, 'isAllowed')
const isUndecided = vi.spyOn(permission, 'isUndecided').mockResolvedValue(false)
const askPermission = vi.spyOn(permission, 'askPermission').mockResolvedValue(false)
const openSettings = vi.spyOn(permission, 'openSettings').mockResolvedValue()

it('opens the settings only if notifications are off and the user agrees', async () => {
  isAllowed.mockResolvedValue(true)
  await notificationSetting()
  expect(screen.modals).toEqual([])

  isAllowed.mockResolvedValue(false)
  for (const confirm of [false, true]) {
    // Not awaited yet: the promise settles only after the modal below gets its answer.
    const asked = notificationSetting()
    await vi.waitFor(() => expect(screen.modals).toHaveLength(1))
    expect(openSettings).not.toHaveBeenCalled()
    screen.modals[0].answer({ confirm, cancel: !confirm })
    await asked
  }
  // One call for both rounds, so declining opened nothing.
  expect(openSettings).toHaveBeenCalledExactlyOnceWith('notifications')
})

it("shows only the system's own prompt to users who haven't seen it yet", async () => {
  isUndecided.mockResolvedValueOnce(true)
  isAllowed.mockResolvedValue(false)
  await notificationSetting()
  expect(askPermission).toHaveBeenCalledExactlyOnceWith('notifications')
  expect(screen.modals).toEqual([])
})
