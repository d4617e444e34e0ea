import { bus } from '@/phone/bus'

/** Pages count how often their content is shared. */
export function tellShared(): void {
  bus.emit('shareCircle')
  bus.emit('shareShop')
}
