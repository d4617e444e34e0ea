import { expect, it, vi } from 'vitest'
import * as permission from '@/phone/permission'
import { screen } from '@/phone/screen'
import { notificationSetting } from './notificationSetting'

const isAllowed = vi.spyOn(permission, 'isAllowed')
const isUndecided = vi.spyOn(permission, 'isUndecided').mockResolvedValue(false)
const askPermission = vi.spyOn(permission, 'askPermission').mockResolvedValue(false)
const openSettings = vi.spyOn(permission, 'openSettings').mockResolvedValue()

it('leads to the settings only whoever has notifications off and wants to go there', async () => {
  isAllowed.mockResolvedValue(true)
  await notificationSetting()
  expect(screen.modals).toEqual([])

  isAllowed.mockResolvedValue(false)
  for (const confirm of [false, true]) {
    const asked = notificationSetting()
    await vi.waitFor(() => expect(screen.modals).toHaveLength(1))
    expect(openSettings).not.toHaveBeenCalled()
    screen.modals[0].answer({ confirm, cancel: !confirm })
    await asked
  }
  expect(openSettings).toHaveBeenCalledExactlyOnceWith('notifications')
})

it('lets the phone ask whoever has not been asked yet, and no more than that', async () => {
  isUndecided.mockResolvedValueOnce(true)
  isAllowed.mockResolvedValue(false)
  await notificationSetting()
  expect(askPermission).toHaveBeenCalledExactlyOnceWith('notifications')
  expect(screen.modals).toEqual([])
})
