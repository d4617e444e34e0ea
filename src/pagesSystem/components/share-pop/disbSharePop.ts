import { invitation } from '@/components/share-module/estimatePop'

/** Invites friends; the sharer earns points. */
export default invitation('integral-share')
