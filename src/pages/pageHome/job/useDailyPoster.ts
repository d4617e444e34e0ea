/*
 * Loads the daily quotes and turns one of them into the data of a poster. Call loadPosters first,
 * because showFirst and showAnother choose from what it stored. Both go through show, which sets
 * posterData only once the code for the quote's page is there; close empties it again.
 */
import { computed, ref, shallowRef } from 'vue'
import type { PosterData } from '@/components/book-poster/drawBookPoster'
import { useMaking } from '@/components/poster/useMaking'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { Poster } from '@/kernel_module/store/types'
import { readLinkQuery } from '@/kernel_module/utils/links'
import { getPageCode } from '@/kernel_module/utils/share/pageCode'
import { posterSharer } from '@/kernel_module/utils/share/sharer'

/** The poster's QR code opens the page of its quote. */
const codeFor = ({ relationUrl: route = '', relationId = '' }: Poster) =>
  getPageCode({
    route,
    query: readLinkQuery(relationId),
    regType: '',
    relationId: '',
    consultants: ['virtualHandleUserId', 'handleUserId'],
    more: { licenseCode: undefined },
  })

/** The reading library's daily quotes: shows one as a poster, and can switch to another. */
export function useDailyPoster() {
  const { make, giveUp } = useMaking()
  const posters = ref<Poster[]>([])
  const posterData = shallowRef<PosterData>()
  const isMore = computed(() => posters.value.length > 1)

  async function loadPosters() {
    // A failed or empty response keeps the quotes that are already there, and the caller sees no
    // error.
    posters.value = (await getAction(globel.getDailyPosters).catch(() => null)) ?? posters.value
  }

  async function show(poster: Poster | undefined) {
    if (!poster) return
    const code = await make(() => codeFor(poster))
    // Without a code nothing is replaced: a poster on show stays as it is.
    if (!code) return
    const { posterUrl: coverImgUrl, brief } = poster
    const { qrcodeUrl = '' } = code
    posterData.value = {
      ...posterSharer(),
      coverImgUrl,
      qrcodeUrl,
      brief,
      caption: '墨岚 · 每 / 日 / 一 / 签',
    }
  }

  const showFirst = () => show(posters.value[0])
  // With 3 quotes the index is 0, 1 or 2. With none it is 0, which finds undefined, and show
  // returns at once.
  const showAnother = () => show(posters.value[Math.floor(Math.random() * posters.value.length)])
  function close() {
    giveUp()
    posterData.value = undefined
  }

  return { posters, posterData, isMore, loadPosters, showFirst, showAnother, close }
}
