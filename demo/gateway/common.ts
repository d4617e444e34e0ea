import { gateway } from '../lib/gateway'

export default gateway({
  insertBak: () => null,
  messageRead: () => null,
  buryingPoint: () => null,
})
