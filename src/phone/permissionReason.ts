import { App } from '@capacitor/app'
import { permissions, reasonFor, type PermissionKey } from '../../brands/agreements/personalData'
import { isScreenUsed, screen } from './screen'

/**
 * Android's prompts don't say what a permission is for, so the app shows it above them. MainActivity.java sends an event
 * before each prompt, and the app resumes after it.
 */
export async function explainPrompts(): Promise<void> {
  await App.addListener('resume', () => (screen.reasons = []))
  window.addEventListener('permissionRequest', (event) => {
    const asked = (event as Event & { asked: string }).asked.split(' ')
    const keys = (Object.keys(permissions) as PermissionKey[]).filter((key) =>
      permissions[key].android.some((name) => asked.includes(`android.permission.${name}`)),
    )
    isScreenUsed.value = true
    screen.reasons = keys.map((key) => ({
      title: `${permissions[key].name}权限使用说明`,
      text: reasonFor(key),
    }))
  })
}
