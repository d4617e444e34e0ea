import { getOss } from './api'
import { globel } from './globel'

interface VideoAddresses {
  list?: { url?: string }[]
}

/**
 * The URLs of a recording at the video vendor, by its id; none if it doesn't exist. A failure shows no toast, because
 * the player shows what is wrong.
 */
export async function getVideo({ vid }: { vid: string }): Promise<{ src: string[] }> {
  const url = globel.GET_VIDEO_BY_VIDEO_ID + encodeURIComponent(vid)
  const answer = await getOss<VideoAddresses | null>(url, { isSilent: true })
  return { src: (answer?.list ?? []).flatMap(({ url }) => url || []) }
}
