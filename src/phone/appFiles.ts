/** The app's own files on the server. A new release removes those of the previous one. */
import { defineAsyncComponent, type AsyncComponentLoader, type Component } from 'vue'
import { pause } from './timing'

/** If a file is missing this soon (ms) after the start, don't reload: the app could reload forever. */
const JUST_BEGUN = 5000

const entryOf = (page: Document) => page.querySelector('script[type=module][src]')?.getAttribute('src')

/** Whether the server has another build than this one. Rejects when it doesn't respond. */
export async function isOutdated(): Promise<boolean> {
  const answer = await fetch(location.pathname, { cache: 'no-store' })
  if (!answer.ok) throw new Error(`the app's own host responded with ${answer.status}`)
  const latest = entryOf(new DOMParser().parseFromString(await answer.text(), 'text/html'))
  return !!latest && latest !== entryOf(document)
}

/** Retries until the chunk has loaded. For code that nothing else would request again. */
export async function untilLoaded<T>(load: () => Promise<T>): Promise<T> {
  for (let attempts = 1; ; attempts++) {
    try {
      return await load()
    } catch {
      await pause(Math.min(attempts, 10) * 1000)
    }
  }
}

/** An async component that keeps trying to load its chunk while the connection is down. */
export const laterComponent = <T extends Component>(load: AsyncComponentLoader<T>): T =>
  defineAsyncComponent(() => untilLoaded(load))

/**
 * For a chunk that failed to load: returns an error text, or reloads the app, which reopens the same pages. Reloading
 * helps if a new release has removed the file. It also helps after a second failure: some browsers never request a
 * failed file again.
 */
export async function recoverFile(attempts: number): Promise<string> {
  try {
    const isGone = (await isOutdated()) && performance.now() > JUST_BEGUN
    if (!isGone && attempts < 2) return '页面加载失败'
  } catch {
    return '页面加载失败，请检查网络'
  }
  location.reload()
  return new Promise(() => {})
}
