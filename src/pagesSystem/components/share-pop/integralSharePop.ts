/*
 * Sets up the share pop of a shop item, with its link and its poster both built from the item's
 * id.
 */
import { GENERAL, groundOf, templatePop, type SharedRecord } from '@/components/share-module/templatePop'
import { linkTo } from '@/kernel_module/common/router'
import { currentUser } from '@/kernel_module/tools/calls/session'

/** Shares an item of the points shop. */
export default templatePop<SharedRecord>({
  tabs: GENERAL,
  // The item's id travels twice: in the link's options and, with its name, in `more`.
  page: ({ id, name }) => ({
    ...linkTo('COMMODITYDETAILS', { shareStuId: currentUser().id, id }),
    more: { storeid: id, storename: name },
  }),
  poster: ({ id }) => groundOf('7000', id),
})
