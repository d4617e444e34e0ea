import { shallowRef } from 'vue'
import { postJson } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { RouteDescriptor } from '@/kernel_module/common/router'
import { $store } from '@/kernel_module/store'
import type { Poster } from '@/kernel_module/store/types'
import { useLatest } from '@/kernel_module/tools/latest'
import { targetFields } from '@/kernel_module/utils/links'
import { hideToast, showToast } from '@/phone/screen'
import type { PosterData } from './drawPoster'

/** What the poster on show is drawn from: picture, words, the learner, and a code that leads to a page. */
export function usePoster(targetOf: (poster: Poster) => RouteDescriptor, words: Partial<PosterData> = {}) {
  const begin = useLatest()
  const posterData = shallowRef<PosterData>()

  function codeFor(poster: Poster) {
    const { id, oid, sid, virtualHandleUserId, handleUserId } = $store.user.userInfo
    const { route, query } = targetOf(poster)
    return postJson(globel.getWechatMiniQrcodeUrl, {
      ...targetFields({ route, query: { oid, sid, ...query } }),
      regType: '',
      relationId: '',
      handleUserId: virtualHandleUserId || handleUserId || '',
      recommendId: id,
    })
  }

  async function show(poster: Poster | undefined) {
    if (!poster) return
    const isLatest = begin()
    showToast({ title: '海报生成中', icon: 'loading', mask: true, duration: 10_000 })
    try {
      const { qrcodeUrl = '' } = (await codeFor(poster)) ?? {}
      if (!isLatest()) return
      hideToast()
      const { nickName, photo } = $store.user.userInfo
      const { posterUrl, brief } = poster
      posterData.value = { name: nickName, photo, coverImgUrl: posterUrl, qrcodeUrl, brief, ...words }
    } catch (error) {
      // A refused call has put its own text in the toast's place.
      if (error instanceof SyntaxError) hideToast()
    }
  }

  const close = () => (posterData.value = undefined)

  return { posterData, show, close }
}
