/** Never runs. The type check fails here as soon as it accepts one of these mistakes. */
import { persistent } from '@/kernel_module/store/persistent'
import { bus, useBus } from '@/phone/bus'
import { clearStorage, getStored, setStorage } from '@/phone/storage'

// @ts-expect-error a misspelt event
bus.emit('pauseVideos')
// @ts-expect-error an event that nobody emits
useBus('chatMesage-C2C1', () => {})
// @ts-expect-error a payload of the wrong type
bus.emit('imagebrowse', '3')

// @ts-expect-error a misspelt storage key
getStored('visitedPages', [])
// @ts-expect-error a value of the wrong type for this key
setStorage('visitPages', 'home')
// @ts-expect-error a field that would be stored under a misspelt key
persistent('orginfo', {})
// @ts-expect-error a misspelt key to keep, so that the real one would be cleared
clearStorage(['agrement'])
