import { saveFile } from '@/phone/files'
import { downloadFile } from '@/phone/http'

export interface KeptFile {
  /** the URL it was downloaded from */
  id: string
  savedFilePath: string
}

async function keep(id: string): Promise<KeptFile> {
  const { statusCode, tempFilePath } = await downloadFile({ url: id })
  if (statusCode !== 200) throw new Error(`${id}: ${statusCode}`)
  return { id, savedFilePath: await saveFile(tempFilePath, id) }
}

interface Download {
  urls: string[]
  /** gets all files by URL, once every one is saved */
  success?: (files: Record<string, KeptFile>) => void
  /** called for each file that couldn't be downloaded or saved; the others stay on the phone */
  fail?: (error: unknown) => void
}

export async function downloadSaveFiles({ urls, success, fail }: Download): Promise<void> {
  const files = await Promise.allSettled(urls.map(keep))
  const lost = files.filter((file) => file.status === 'rejected')
  for (const { reason } of lost) fail?.(reason)
  const kept = files.filter((file) => file.status === 'fulfilled').map(({ value }) => [value.id, value])
  if (!lost.length) success?.(Object.fromEntries(kept))
}
