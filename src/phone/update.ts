/** For learners who keep the app open in a browser for days: there may be a newer one. */
import { isOutdated } from './appFiles'
import { isNative } from './device'
import { showModal } from './screen'

const REST = 60 * 60 * 1000

/** A sheet or a drawing that a tap has just asked for may be gone. The next tap finds it in the newer build. */
async function replaceIfGone(): Promise<void> {
  const hasTapped = navigator.userActivation?.isActive
  if (hasTapped && (await isOutdated().catch(() => false))) location.reload()
}

/**
 * Looks for a newer build whenever the user comes back after an hour or more, and offers to load it.
 * In the shells the store keeps the app up to date.
 */
export function watchForUpdate(): void {
  if (isNative()) return
  window.addEventListener('vite:preloadError', replaceIfGone)
  let checkedAt = Date.now()
  document.addEventListener('visibilitychange', async () => {
    if (document.hidden || Date.now() - checkedAt < REST) return
    checkedAt = Date.now()
    if (!(await isOutdated().catch(() => false))) return
    const { confirm } = await showModal({
      content: '应用有新版本，现在更新吗？',
      confirmText: '更新',
      isOfApp: true,
    })
    if (confirm) location.reload()
  })
}
