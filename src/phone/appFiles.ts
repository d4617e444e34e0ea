/** The app's own files on the server: a newer build takes those of the old one away. */
import { defineAsyncComponent, type AsyncComponentLoader, type Component } from 'vue'
import { pause } from './timing'

/** An app that has only just begun and misses a file already would begin again without end (ms). */
const JUST_BEGUN = 5000

const entryOf = (page: Document) => page.querySelector('script[type=module][src]')?.getAttribute('src')

/** Whether the server has another build than this one. Fails where it does not answer. */
export async function isOutdated(): Promise<boolean> {
  const answer = await fetch(location.pathname, { cache: 'no-store' })
  if (!answer.ok) throw new Error(`the app's own address answered ${answer.status}`)
  const latest = entryOf(new DOMParser().parseFromString(await answer.text(), 'text/html'))
  return !!latest && latest !== entryOf(document)
}

/** For code that nobody asks for a second time: a line that broke once must not take away what needs it. */
export async function untilLoaded<T>(load: () => Promise<T>): Promise<T> {
  for (let attempts = 1; ; attempts++) {
    try {
      return await load()
    } catch {
      await pause(Math.min(attempts, 10) * 1000)
    }
  }
}

/** A component whose code comes with its first use, also where the line breaks just then. */
export const laterComponent = <T extends Component>(load: AsyncComponentLoader<T>): T =>
  defineAsyncComponent(() => untilLoaded(load))

/**
 * For code that did not come: says what is wrong, or loads the app anew, which finds the same pages. That helps where
 * the file is gone, and after a second try in vain: some browsers never ask again for a file that failed once.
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
