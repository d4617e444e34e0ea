import { isNative } from './device'

/** Also tells when a system dialog over the app closes, which browsers don't notice. Returns a function that ends it. */
function watchApp(tell: (isActive: boolean) => void): () => void {
  if (isNative()) {
    const listener = import('@capacitor/app').then(({ App }) =>
      App.addListener('appStateChange', ({ isActive }) => tell(isActive)),
    )
    return () => void listener.then(({ remove }) => remove())
  }
  const control = new AbortController()
  document.addEventListener('visibilitychange', () => tell(document.visibilityState === 'visible'), control)
  return () => control.abort()
}

/**
 * Resolves once the user has returned from another app and stayed for `ms`. On iPhones, WeChat first sends them back for a
 * moment to check the way.
 */
export function untilBack(ms: number): Promise<void> {
  return new Promise((resolve) => {
    let timer: ReturnType<typeof setTimeout>
    const end = watchApp((isActive) => {
      clearTimeout(timer)
      if (!isActive) return
      timer = setTimeout(() => {
        end()
        resolve()
      }, ms)
    })
  })
}
