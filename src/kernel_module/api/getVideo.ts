import { getOss } from './api'
import { globel } from './globel'

interface VideoAddresses {
  list?: { url?: string }[]
}

/**
 * Where a recording lies at the video vendor's, by its id. One that is not there has no address. A failure shows
 * nothing: the video's own place says what is wrong.
 */
export async function getVideo({ vid }: { vid: string }): Promise<{ src: string[] }> {
  const url = globel.GET_VIDEO_BY_VIDEO_ID + encodeURIComponent(vid)
  const answer = await getOss<VideoAddresses | null>(url, { isSilent: true })
  return { src: (answer?.list ?? []).flatMap(({ url }) => url || []) }
}
