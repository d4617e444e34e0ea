import { reactive } from 'vue'
import { getAction, postJson } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { withId } from '@/kernel_module/api/path'
import type { EbookSection } from '@/kernel_module/api/paths'
import { saContainBase } from '@/kernel_module/lib/track'
import type { TrackedEvent } from '@/kernel_module/lib/trackedEvents'
import { $store } from '@/kernel_module/store'
import { refreshReadingMembership } from '@/kernel_module/store/membership'
import { usePageContent } from '@/kernel_module/tools/pages/pageContent'
import { toggledFrom } from '@/kernel_module/tools/calls/sendOnce'
import { useSending } from '@/kernel_module/tools/calls/sending'
import { flag, isYes } from '@/kernel_module/utils/util'
import { reloadAllWhenShown } from '@/phone/pages'
import { showToast } from '@/phone/screen'
import { within } from '@/phone/timing'

/** How long (ms) the player waits for the membership. Then it goes by the last known one. */
const PATIENCE = 3000

/**
 * A book with its like and its place on the learner's shelf, for the detail page and the player. The player has to know
 * the membership before it begins.
 */
export function useBook(id: string, { isPlayer = false } = {}) {
  const book = usePageContent(async () => {
    // The membership may have expired since the app last checked.
    const membership = $store.user.hasLogin && refreshReadingMembership()
    const record = await getAction(withId(globel.getEbook, id))
    if (isPlayer && !isYes(record?.free)) await within(PATIENCE, membership)
    // Reactive, so that a like or a change to the shelf shows without a reload.
    return record && reactive(record)
  })
  const isLikedNow = async () => isYes(await getAction(globel.getEbookIsLike, { ebookId: id }))
  const like = usePageContent(isLikedNow)
  const liking = useSending()
  const shelving = useSending()
  const isShelvedNow = async () => isYes((await getAction(withId(globel.getEbook, id)))?.addBookrack)

  const track = (event: TrackedEvent, section?: Partial<EbookSection>) =>
    saContainBase(event, {
      ebookId: id,
      ebookTitle: book.data.value?.title,
      ...(section && { chapterId: section.chapterId, sectionId: section.id }),
    })

  function toggleLike() {
    const wasLiked = !!like.data.value
    return liking.run(
      () => getAction(globel.setEbookLikeOrUnlike, { ebookId: id }),
      async (count) => {
        const record = book.data.value
        if (record) record.likeNum = count ?? (Number(record.likeNum) || 0) + (wasLiked ? -1 : 1)
        reloadAllWhenShown()
        await like.refresh()
      },
      toggledFrom(wasLiked, isLikedNow),
    )
  }

  function toggleShelf() {
    const record = book.data.value
    if (!record) return
    const isShelved = isYes(record.addBookrack)
    return shelving.run(
      () => postJson(withId(isShelved ? globel.removeStuBookrack : globel.addStuBookrack, id)),
      () => {
        record.addBookrack = flag(!isShelved)
        reloadAllWhenShown()
        track(isShelved ? 'read_remove' : 'read_collect')
        showToast({ title: isShelved ? '移除成功' : '加入成功' })
      },
      toggledFrom(isShelved, isShelvedNow),
    )
  }

  /** Adds one to the section's play count. */
  const countPlay = (section: EbookSection, options?: { isSilent: boolean }) =>
    getAction(globel.updateReadNum, { ebookId: id, sectionId: section.id }, options)

  return { book, isLiked: like.data, loads: [book, like], track, toggleLike, toggleShelf, countPlay }
}
