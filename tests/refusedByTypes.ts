/** Never run: the type check fails here as soon as it lets one of these mistakes pass. */
import { persistent } from '@/kernel_module/store/persistent'
import { bus, useBus } from '@/phone/bus'
import { clearStorage, getStored, setStorage } from '@/phone/storage'

// @ts-expect-error a misspelt event
bus.emit('pauseVideos')
// @ts-expect-error nobody emits it
useBus('chatMesage-C2C1', () => {})
// @ts-expect-error an event that carries something else
bus.emit('imagebrowse', '3')

// @ts-expect-error a misspelt storage key
getStored('visitedPages', [])
// @ts-expect-error another kind of value than is kept there
setStorage('visitPages', 'home')
// @ts-expect-error a field that would be kept under a misspelt key
persistent('orginfo', {})
// @ts-expect-error the key that was meant would be emptied
clearStorage(['agrement'])
