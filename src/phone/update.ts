/** Tells a learner who keeps the app open in a browser for days that there is a newer one. */
import { isNative } from './device'
import { showModal } from './screen'

const REST = 60 * 60 * 1000

const entryOf = (page: Document) => page.querySelector('script[type=module][src]')?.getAttribute('src')

async function isOutdated(): Promise<boolean> {
  const answer = await fetch(location.pathname, { cache: 'no-cache' })
  if (!answer.ok) return false
  const latest = entryOf(new DOMParser().parseFromString(await answer.text(), 'text/html'))
  return !!latest && latest !== entryOf(document)
}

/**
 * Looks for a newer build whenever the user comes back after an hour or more, and offers to load it.
 * In the shells the store keeps the app up to date.
 */
export function watchForUpdate(): void {
  if (isNative()) return
  let checkedAt = Date.now()
  document.addEventListener('visibilitychange', async () => {
    if (document.hidden || Date.now() - checkedAt < REST) return
    checkedAt = Date.now()
    if (!(await isOutdated().catch(() => false))) return
    const { confirm } = await showModal({ content: '应用有新版本，现在更新吗？', confirmText: '更新' })
    if (confirm) location.reload()
  })
}
