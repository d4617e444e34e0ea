import type { StationTag } from '@/kernel_module/api/paths'

/** The posts that one page hands to another as a JSON text. */
export function readTags(text = ''): StationTag[] {
  try {
    const tags: unknown = JSON.parse(text || '[]')
    return Array.isArray(tags) ? tags.filter((tag: StationTag | null) => tag?.id) : []
  } catch {
    return []
  }
}
