import { onScopeDispose, readonly, ref } from 'vue'
import { kindOf } from '@/kernel_module/tools/failure'
import { useLatest } from '@/kernel_module/tools/pages/latest'
import { log } from '@/kernel_module/tools/log'
import { showToast } from '@/phone/screen'
import { useBackCloses } from '../useBackCloses'

/** The toast blocks taps for at most this long (ms), however slow the connection is. */
const LONGEST = 10_000

/**
 * Runs a request that a poster needs before it can be drawn, one at a time. A toast tells the learner; "back" cancels.
 *
 *   const code = await make(() => getPageCode(…))
 *   if (code) …
 */
export function useMaking(title = '海报生成中') {
  const isMaking = ref(false)
  const begin = useLatest()
  let hideToast = () => {}

  function end() {
    isMaking.value = false
    hideToast()
  }
  function giveUp() {
    begin()
    end()
  }
  useBackCloses(() => isMaking.value, giveUp)
  onScopeDispose(end)

  const tell = () => (hideToast = showToast({ title, icon: 'loading', mask: true, duration: LONGEST }))

  /**
   * Resolves to `undefined` if it failed (a toast has said so) or was cancelled, or while another poster is being made.
   */
  async function make<Made>(work: () => Promise<Made>, { isQuiet = false } = {}): Promise<Made | undefined> {
    if (isMaking.value) return void tell()
    isMaking.value = true
    const isWanted = begin()
    if (!isQuiet) tell()
    try {
      const made = await work()
      return isWanted() ? made : undefined
    } catch (reason) {
      if (kindOf(reason) === 'fault') log.warn('no poster', reason)
    } finally {
      if (isWanted()) end()
    }
  }

  return { isMaking: readonly(isMaking), make, giveUp }
}
