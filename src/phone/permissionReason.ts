import { App } from '@capacitor/app'
import { permissions, reasonFor, type PermissionKey } from '../../brands/agreements/personalData'
import { isScreenUsed, screen } from './screen'

/**
 * Says what a permission is for, above Android's next prompt. The prompt pauses the app; without one, nothing shows. The
 * returned function ends it if there was no prompt.
 */
export function showAbovePrompt(permission: PermissionKey): () => void {
  isScreenUsed.value = true
  // Removing the listeners takes a moment, and the camera may open at once.
  let isOver = false
  const listeners = [
    App.addListener('pause', () => {
      if (isOver) return
      screen.reason = { title: `${permissions[permission].name}权限使用说明`, text: reasonFor(permission) }
    }),
    App.addListener('resume', end),
  ]
  function end() {
    isOver = true
    screen.reason = undefined
    for (const listener of listeners) void listener.then(({ remove }) => remove())
  }
  return end
}
