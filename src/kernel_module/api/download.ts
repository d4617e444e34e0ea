import { saveFile } from '@/phone/files'
import { downloadFile } from '@/phone/http'

export interface KeptFile {
  /** The address it came from. */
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
  /** All files by their address, once the last one is kept. */
  success?: (files: Record<string, KeptFile>) => void
  /** Told of each file that did not arrive or could not be kept; the others stay on the phone. */
  fail?: (error: unknown) => void
}

export async function downloadSaveFiles({ urls, success, fail }: Download): Promise<void> {
  const files = await Promise.allSettled(urls.map(keep))
  const lost = files.filter((file) => file.status === 'rejected')
  for (const { reason } of lost) fail?.(reason)
  const kept = files.filter((file) => file.status === 'fulfilled').map(({ value }) => [value.id, value])
  if (!lost.length) success?.(Object.fromEntries(kept))
}
