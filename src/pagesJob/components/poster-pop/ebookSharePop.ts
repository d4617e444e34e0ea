/*
 * Configures the generic poster popup for a book: `target` links to the book's page with the
 * sharer's id, and `poster` combines the code's data, the book's details and the current user's
 * organisation.
 */
import { posterPop } from '@/components/share-pop/posterPop'
import { linkTo } from '@/kernel_module/common/router'
import { currentUser } from '@/kernel_module/tools/calls/session'
import ebookPoster, { type EbookPoster } from '../poster/ebookPoster'

interface SharedBook {
  id?: string
  type?: number | string
  title?: string
  brief?: string
  coverImgUrl?: string
}

export default posterPop<{ item?: SharedBook }, EbookPoster>(ebookPoster, ['item'], (props) => ({
  target() {
    // Without an item, the fields are undefined instead of the destructuring throwing.
    const { id, type: regType } = props.item ?? {}
    return { ...linkTo('BOOKDETAIL', { shareStuId: currentUser().id, id }), regType, relationId: id }
  },
  poster(code) {
    const { title: posterName, brief, coverImgUrl } = props.item ?? {}
    const { orgLogo, shortOrgName: orgName } = currentUser()
    return { ...code, posterName, brief, coverImgUrl, orgLogo, orgName }
  },
}))
