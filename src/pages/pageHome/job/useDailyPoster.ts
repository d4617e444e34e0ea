import { computed, ref, shallowRef } from 'vue'
import type { PosterData } from '@/components/book-poster/drawPoster'
import { getAction, postJson } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { $store } from '@/kernel_module/store'
import type { Poster } from '@/kernel_module/store/types'
import { useLatest } from '@/kernel_module/tools/latest'
import { targetFields } from '@/kernel_module/utils/links'
import { hideToast, showToast } from '@/phone/screen'

/** The reading library's quotes of the day, each drawn with a code that leads to its page. */
export function useDailyPoster() {
  const begin = useLatest()
  const posters = ref<Poster[]>([])
  const posterData = shallowRef<PosterData>()
  const isMore = computed(() => posters.value.length > 1)

  async function loadPosters() {
    if (posters.value.length) return
    posters.value = (await getAction(globel.getDailyPosters).catch(() => null)) ?? []
  }

  function codeFor({ relationUrl = '', relationId = '' }: Poster) {
    const { id, oid, sid, virtualHandleUserId, handleUserId } = $store.user.userInfo
    const query = { oid, sid, ...(JSON.parse(relationId) as Record<string, unknown>) }
    return postJson(globel.getWechatMiniQrcodeUrl, {
      ...targetFields({ route: relationUrl, query }),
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
      posterData.value = {
        name: nickName,
        photo,
        coverImgUrl: poster.posterUrl,
        qrcodeUrl,
        brief: poster.brief,
      }
    } catch (error) {
      // A refused call has put its own text in the toast's place.
      if (error instanceof SyntaxError) hideToast()
    }
  }

  const showFirst = () => show(posters.value[0])
  const showAnother = () => show(posters.value[Math.floor(Math.random() * posters.value.length)])
  const close = () => (posterData.value = undefined)

  return { posters, posterData, isMore, loadPosters, showFirst, showAnother, close }
}
