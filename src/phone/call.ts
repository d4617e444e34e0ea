import { setClipboard } from './clipboard'
import { isNative } from './device'
import { showToast } from './screen'
import { openSheet } from './sheets/openSheet'

const CALL = '呼叫'
const COPY = '复制号码'

/** Opens the phone's dialler with the number; a browser asks first and can also copy it. */
export async function dial(phoneNumber: string): Promise<void> {
  const address = `tel:${phoneNumber.replace(/[^\d+*#,;]/g, '')}`
  if (!isNative()) {
    const answer = await openSheet(() => import('./sheets/ask-sheet.vue'), {
      title: `拨打 ${phoneNumber}`,
      actions: [CALL, COPY, '取消'],
    })
    if (answer === COPY) {
      await setClipboard(phoneNumber)
      showToast({ title: '号码已复制' })
    }
    if (answer !== CALL) return
  }
  location.href = address
}
