/** Files that wait to be sent lie on the phone until they are sent or given up, like whatever else is unsent. */
import { fileName, listSavedFiles, removeFile, saveFile } from '@/phone/files'
import { log } from './log'
import { KEPT_FOR } from './unsent'

const MARK = 'unsent-'
let count = 0

/** Answers with the file's new path. Where the phone is full, the file lasts as long as the app. */
export async function keepFile(path: string, name = 'picture.jpg'): Promise<string> {
  try {
    return await saveFile(path, `${Date.now()}/${(count += 1)}/${MARK}${name}`)
  } catch (error) {
    log.warn('file not kept', error)
    return path
  }
}

/** One that was never kept is gone already. */
export const forgetFile = (path: string): Promise<void> => removeFile(path).catch(() => {})

/** Nobody comes back for these. */
export async function forgetOldFiles(): Promise<void> {
  const isOld = ({ filePath, createTime }: { filePath: string; createTime: number }) =>
    fileName(filePath).startsWith(MARK) && Date.now() - createTime > KEPT_FOR
  for (const { filePath } of (await listSavedFiles()).filter(isOld)) await forgetFile(filePath)
}
