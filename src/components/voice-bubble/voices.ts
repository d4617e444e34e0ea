/**
 * The voices in questions, answers and lessons' chats share one player. What plays belongs to the player and not to its
 * bubble: a long list throws its rows away while they are out of sight.
 */
import { ref } from 'vue'
import { showToast } from '@/phone/screen'
import { createSound } from '@/phone/sound'

const player = createSound()
const playing = ref('')

player.on('play', () => (playing.value = player.src))
player.on('pause', () => (playing.value = ''))
player.on('error', () => showToast({ title: '音频加载失败' }))

export const isVoicePlaying = (src: string) => playing.value === src

export function toggleVoice(src: string): void {
  if (isVoicePlaying(src)) player.stop()
  else void player.start({ src })
}
