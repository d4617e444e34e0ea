import { invitation } from '@/components/share-module/estimatePop'

/** The distribution centre's own poster: there as long as the page places it, until `isClosePoster` says that it is over. */
export default invitation('disbusi-share', { startsAtOnce: true })
