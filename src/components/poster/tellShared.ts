import { bus } from '@/phone/bus'

/** Pages count how often what they show is shared. */
export function tellShared(): void {
  bus.emit('shareCircle')
  bus.emit('shareShop')
}
