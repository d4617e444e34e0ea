import { invitation } from '@/components/share-module/estimatePop'

/** Shares the distribution centre itself, with a poster. */
export default invitation('disbusi-share', { startsAtOnce: true })
