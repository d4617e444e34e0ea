/** Files that wait to be sent, such as photos, are kept in the phone's storage until they are sent or discarded. */
import { fileName, listSavedFiles, removeFile, saveFile } from '@/phone/files'
import { log } from './log'
import { KEPT_FOR } from './unsent'

const MARK = 'unsent-'
let count = 0

/** Returns the file's new path. If the phone is full, the file lasts until the app closes. */
export async function keepFile(path: string, name = 'picture.jpg'): Promise<string> {
  try {
    return await saveFile(path, `${Date.now()}/${(count += 1)}/${MARK}${name}`)
  } catch (error) {
    log.warn('file not kept', error)
    return path
  }
}

/** Ignores errors: a file that couldn't be kept is gone already. */
export const forgetFile = (path: string): Promise<void> => removeFile(path).catch(() => {})

/** Deletes files that were never sent nor discarded. */
export async function forgetOldFiles(): Promise<void> {
  const isOld = ({ filePath, createTime }: { filePath: string; createTime: number }) =>
    fileName(filePath).startsWith(MARK) && Date.now() - createTime > KEPT_FOR
  for (const { filePath } of (await listSavedFiles()).filter(isOld)) await forgetFile(filePath)
}
