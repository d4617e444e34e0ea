import { invitation } from '@/components/share-module/estimatePop'

/** The distribution centre's own poster. */
export default invitation('disbusi-share', { startsAtOnce: true })
