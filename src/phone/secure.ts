import { isNative } from './device'

/** Passwords by phone number. A browser has no safe place for them: there they are gone when the app closes. */
const inMemory = new Map<string, string>()

/** Keychain or Keystore. */
const native = () => import('@aparajita/capacitor-secure-storage')

export async function keepPassword(account: string, password: string): Promise<void> {
  if (!isNative()) return void inMemory.set(account, password)
  const { SecureStorage } = await native()
  await SecureStorage.setItem(account, password)
}

/** The empty text when none is kept. */
export async function readPassword(account: string): Promise<string> {
  if (!isNative()) return inMemory.get(account) ?? ''
  const { SecureStorage } = await native()
  return (await SecureStorage.getItem(account)) ?? ''
}

/** Forgetting one that is not kept is no error. */
export async function forgetPassword(account: string): Promise<void> {
  if (!isNative()) return void inMemory.delete(account)
  const { SecureStorage } = await native()
  await SecureStorage.removeItem(account)
}
