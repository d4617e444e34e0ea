/** Updates the app for learners who keep it open in a browser for days. */
import { isOutdated } from './appFiles'
import { isNative } from './device'
import { showModal } from './screen'

const REST = 60 * 60 * 1000

/** A chunk that a tap has just requested may have been removed by a new release. Reload, so that the next tap works. */
async function replaceIfGone(): Promise<void> {
  const hasTapped = navigator.userActivation?.isActive
  if (hasTapped && (await isOutdated().catch(() => false))) location.reload()
}

/**
 * When the user comes back after an hour or more, checks for a new release and offers to load it. Phone apps are
 * updated by their store.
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
