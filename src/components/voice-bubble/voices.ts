/**
 * The voice messages in questions, answers and lesson chats share one player. It knows what plays, not the bubble: a
 * long list removes rows that are out of sight.
 */
import { ref } from 'vue'
import { userFile } from '@/kernel_module/utils/trustedSites'
import { showToast } from '@/phone/screen'
import { createSound } from '@/phone/sound'

const player = createSound()
const playing = ref('')

player.on('play', () => (playing.value = player.src))
player.on('pause', () => (playing.value = ''))
player.on('error', () => showToast({ title: '音频加载失败' }))

export const isVoicePlaying = (src: string) => playing.value === userFile(src)

export function toggleVoice(src: string): void {
  if (isVoicePlaying(src)) player.stop()
  // Without an address, the player reports an error.
  else void player.start({ src: userFile(src) ?? '' })
}
