/*
 * Turns a poster record into the data that a poster component draws, after fetching a code for the
 * page it leads to. `show` puts up a loading toast, awaits the code and fills `posterData`;
 * `close` empties it again. When `show` is called again before the first code has arrived, only
 * the latest call may fill the data.
 */
import { shallowRef } from 'vue'
import type { RouteDescriptor } from '@/kernel_module/common/router'
import { $store } from '@/kernel_module/store'
import type { Poster } from '@/kernel_module/store/types'
import { useLatest } from '@/kernel_module/tools/latest'
import { getPageCode } from '@/kernel_module/utils/share/pageCode'
import { showToast } from '@/phone/screen'
import type { PosterData } from './drawBookPoster'

/** What the poster on show is drawn from: picture, words, the learner, and a code that leads to a page. */
export function usePoster(targetOf: (poster: Poster) => RouteDescriptor, words: Partial<PosterData> = {}) {
  const begin = useLatest()
  const posterData = shallowRef<PosterData>()

  // The fixed fields follow the spread, so they win over whatever the target brings along.
  const codeFor = (poster: Poster) =>
    getPageCode({
      ...targetOf(poster),
      regType: '',
      relationId: '',
      consultants: ['virtualHandleUserId', 'handleUserId'],
      more: { licenseCode: undefined },
    })

  async function show(poster: Poster | undefined) {
    if (!poster) return
    // Must be taken before the await, so that a later call can outdate this one.
    const isLatest = begin()
    const hideToast = showToast({ title: '海报生成中', icon: 'loading', mask: true, duration: 10_000 })
    try {
      const { qrcodeUrl = '' } = (await codeFor(poster)) ?? {}
      if (!isLatest()) return
      hideToast()
      const { nickName, photo } = $store.user.userInfo
      const { posterUrl, brief } = poster
      // `words` comes last, so a caller can replace any of these values, such as the quote.
      posterData.value = { name: nickName, photo, coverImgUrl: posterUrl, qrcodeUrl, brief, ...words }
    } catch {
      // The gateway's reason stands in the toast's place by now.
      hideToast()
    }
  }

  const close = () => (posterData.value = undefined)

  return { posterData, show, close }
}
