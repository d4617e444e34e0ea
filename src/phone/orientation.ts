import { readonly, ref } from 'vue'
import { isNative } from './device'

export type Orientation = 'portrait-primary' | 'landscape-primary'

const wanted = ref<Orientation>('portrait-primary')

/** What the page on top asked for. A browser can't turn the screen: its page frame turns the page instead. */
export const orientation = readonly(wanted)

export async function lockOrientation(to: Orientation): Promise<void> {
  wanted.value = to
  if (!isNative()) return
  const { ScreenOrientation } = await import('@capacitor/screen-orientation')
  await ScreenOrientation.lock({ orientation: to })
}
