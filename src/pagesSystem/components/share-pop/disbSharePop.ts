import { invitation } from '@/components/share-module/estimatePop'

/** Friends who come by it earn the sharer points. */
export default invitation('integral-share')
