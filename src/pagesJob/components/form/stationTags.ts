import type { StationTag } from '@/kernel_module/api/paths'

/** Parses the job tags that one page passes to another as JSON. */
export function readTags(text = ''): StationTag[] {
  try {
    const tags: unknown = JSON.parse(text || '[]')
    return Array.isArray(tags) ? tags.filter((tag: StationTag | null) => tag?.id) : []
  } catch {
    return []
  }
}
