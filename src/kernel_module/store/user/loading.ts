import { ref, watch } from 'vue'
import { endLoading, hideLoading, showLoading } from '@/phone/screen'
import { isAwaitingLogin } from '../../tools/calls/refusedSession'

/** in milliseconds; keeps the overlay from flickering between two requests, while taps already work again */
const HIDE_AFTER = 300

/** Requests and downloads share one overlay. It hides once both counts are 0. */
export function useLoadingCount() {
  const loadingNum = ref(0)
  const downloadNum = ref(0)
  let hiding: ReturnType<typeof setTimeout> | undefined

  function show(): void {
    clearTimeout(hiding)
    if (isAwaitingLogin.value) hideLoading()
    else if (downloadNum.value) showLoading({ title: '下载中', mask: true })
    else if (loadingNum.value) showLoading({ title: '加载中', mask: true })
    else {
      endLoading()
      hiding = setTimeout(hideLoading, HIDE_AFTER)
    }
  }

  watch(isAwaitingLogin, show, { flush: 'sync' })

  const counter =
    (count: typeof loadingNum) =>
    (move: '1' | '0' | 1 | 0): void => {
      const isStart = Number(move) === 1
      if (!isStart && !count.value) return
      count.value += isStart ? 1 : -1
      show()
    }

  return {
    loadingNum,
    switch_loading: counter(loadingNum),
    switch_down_loading: counter(downloadNum),
  }
}
