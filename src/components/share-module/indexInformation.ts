import { currentUser } from '@/kernel_module/tools/calls/session'
import { GENERAL, groundOf, templatePop } from './templatePop'

/** Shares a document. Two pages show documents, and the code opens the one that shares it (`posterRoute`). */
export default templatePop<{ id?: string; title?: string }>({
  tabs: GENERAL,
  page: ({ id, title }, { posterRoute = '' }) => ({
    route: posterRoute,
    query: { shareStuId: currentUser().id, id },
    more: { storeid: id, storename: title },
  }),
  poster: ({ id }) => ({ ...groundOf('3065', id), type: 'job' }),
})
