/*
 * Saves sound files on the device and keeps a stored map from item id to saved file. A download
 * goes to a temporary file first and enters the map only after it has been checked and saved, so a
 * failed one can simply be tried again.
 */
import type { AudioItem } from '@/kernel_module/api/paths'
import { readFile, saveFile } from '@/phone/files'
import { downloadFile } from '@/phone/http'
import { isMedia, START } from '@/phone/isMedia'
import { showToast } from '@/phone/screen'
import { getStored, setStorage, type Stored } from '@/phone/storage'

const KEY = 'audioDownMap'
const readMap = () => getStored(KEY, {})

export const downloadOf = ({ id }: AudioItem): Stored['audioDownMap'][string] | undefined => readMap()[id]

/** For a file that is gone or doesn't play: the user can download it again. */
export function forgetDownload({ id }: AudioItem): void {
  const { [id]: _gone, ...others } = readMap()
  setStorage(KEY, others)
}

const underWay = new Set<string>()

export async function download(item: AudioItem): Promise<void> {
  const { id, audio, name, knowName: title = name } = item
  if (downloadOf(item)) return showToast({ title: '已下载' })
  // The app shows no progress, so the user may tap again.
  if (underWay.has(id)) return showToast({ title: '正在下载' })
  // There is no `await` between the check and this line, so a second tap can't slip in.
  underWay.add(id)
  try {
    const { statusCode, tempFilePath } = await downloadFile({ url: audio })
    if (statusCode !== 200) throw new Error(`${statusCode}`)
    // A response with status 200 may still hold something other than sound, so its beginning is
    // checked before it is saved.
    const start = (await readFile(tempFilePath)).slice(0, START)
    if (!isMedia(await start.text())) throw new Error('The response is not a sound file.')
    const url = await saveFile(tempFilePath, audio)
    // Reads the map anew, as another download may have added its entry meanwhile.
    setStorage(KEY, { ...readMap(), [id]: { id, url, title } })
    showToast({ title: '下载成功', icon: 'success' })
  } catch {
    showToast({ title: '下载失败' })
  } finally {
    underWay.delete(id)
  }
}
