import { readonly, ref } from 'vue'
import { isNative } from './device'

/** "any" follows how the learner holds the phone. */
export type Orientation = 'portrait-primary' | 'landscape-primary' | 'any'

const wanted = ref<Orientation>('portrait-primary')

/** What the top page has requested. A browser can't turn the screen, so its page frame turns the page instead. */
export const orientation = readonly(wanted)

export async function lockOrientation(to: Orientation): Promise<void> {
  wanted.value = to
  if (!isNative()) return
  const { ScreenOrientation } = await import('@capacitor/screen-orientation')
  if (to === 'any') await ScreenOrientation.unlock()
  else await ScreenOrientation.lock({ orientation: to })
}
