import { setClipboard } from './clipboard'
import { isNative } from './device'
import { phoneNumbersIn } from './phoneNumbers'
import { showToast } from './screen'
import { openSheet } from './sheets/openSheet'

const CALL = '呼叫'
const COPY = '复制号码'
const CANCEL = '取消'

const ask = (title: string, actions: string[], text?: string) =>
  openSheet(() => import('./sheets/ask-sheet.vue'), { title, text, actions: [...actions, CANCEL] })

/** The text's only number, or the one that the user chooses. */
async function chooseNumber(text: string): Promise<string | undefined> {
  const numbers = phoneNumbersIn(text)
  if (numbers.length < 2) return numbers[0] ?? text
  const answer = await ask('拨打电话', numbers, text)
  return answer === CANCEL ? undefined : answer
}

/** Opens the phone's dialler with a number from the text. A browser asks first and can also copy it. */
export async function dial(text: string): Promise<void> {
  const number = await chooseNumber(text)
  if (!number) return
  if (!isNative()) {
    const answer = await ask(`拨打 ${number}`, [CALL, COPY])
    if (answer === COPY) {
      await setClipboard(number)
      showToast({ title: '号码已复制' })
    }
    if (answer !== CALL) return
  }
  location.href = `tel:${number.replace(/[^\d+*#]/g, '')}`
}
