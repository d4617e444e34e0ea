/*
 * Keeps one drawn poster for a component and replaces it on each `redraw`. Every drawing holds an
 * object URL that is owned here: it is revoked when a newer drawing replaces it, when its run was
 * overtaken, or when the scope ends.
 */
import { onScopeDispose, ref, shallowRef } from 'vue'
import { log } from '@/kernel_module/tools/log'
import { useLatest } from '@/kernel_module/tools/pages/latest'
import { getSystemInfoSync } from '@/phone/device'
import { usePageFrame } from '@/phone/pages'
import { showToast } from '@/phone/screen'
import { NoPoster, type DrawnPoster, type PageBox } from './drawnPoster'

const HEADER = 44

/** The latest drawing of a poster. The previous one stays visible until the new one is ready. */
export function useDrawnPoster(draw: (page: PageBox) => Promise<DrawnPoster>) {
  const frame = usePageFrame()
  const begin = useLatest()
  const poster = shallowRef<DrawnPoster>()
  const isFailed = ref(false)

  function measure(): PageBox {
    const box = document.querySelector(frame)
    const { windowWidth, windowHeight, statusBarHeight } = getSystemInfoSync()
    // `||` also covers a frame without a layout, whose client size is 0.
    return {
      width: box?.clientWidth || windowWidth,
      height: box?.clientHeight || windowHeight,
      header: statusBarHeight + HEADER,
    }
  }

  const discard = (drawn?: DrawnPoster) => drawn && URL.revokeObjectURL(drawn.path)

  /** Resolves to whether there is a new poster; "none" if there can't be one. */
  async function redraw(): Promise<boolean | 'none'> {
    const isLatest = begin()
    isFailed.value = false
    try {
      const drawn = await draw(measure())
      // A newer call has begun, so this file will never be shown and nothing else would revoke it.
      if (!isLatest()) {
        discard(drawn)
        return false
      }
      discard(poster.value)
      poster.value = drawn
      return true
    } catch (error) {
      // An overtaken run must not report its failure over the newer one.
      if (!isLatest()) return false
      log.warn('poster not drawn', error)
      if (error instanceof NoPoster) return 'none'
      // With an older poster still visible, a toast is enough; `isFailed` is set only if there is
      // nothing to show.
      if (poster.value) showToast({ title: '海报加载失败' })
      else isFailed.value = true
      return false
    }
  }

  onScopeDispose(() => discard(poster.value))

  return { poster, isFailed, redraw }
}
