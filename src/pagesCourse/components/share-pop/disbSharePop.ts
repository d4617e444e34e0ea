import { invitation } from '@/components/share-module/estimatePop'

/** Invites friends whose purchases earn the sharer a commission. */
export default invitation('disbu-share')
