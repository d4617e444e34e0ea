import { invitation } from '@/components/share-module/estimatePop'

/** Friends who come by it earn the sharer a commission. */
export default invitation('disbu-share')
