import { isNative } from './device'

/** Passwords by phone number. A browser can't store them safely, so there they are lost when the app closes. */
const inMemory = new Map<string, string>()

/** Uses the iPhone's Keychain or Android's Keystore. */
const native = () => import('@aparajita/capacitor-secure-storage')

export async function keepPassword(account: string, password: string): Promise<void> {
  if (!isNative()) return void inMemory.set(account, password)
  const { SecureStorage } = await native()
  await SecureStorage.setItem(account, password)
}

/** Resolves to an empty string if no password is stored. */
export async function readPassword(account: string): Promise<string> {
  if (!isNative()) return inMemory.get(account) ?? ''
  const { SecureStorage } = await native()
  return (await SecureStorage.getItem(account)) ?? ''
}

/** Does nothing if no password is stored. */
export async function forgetPassword(account: string): Promise<void> {
  if (!isNative()) return void inMemory.delete(account)
  const { SecureStorage } = await native()
  await SecureStorage.removeItem(account)
}
