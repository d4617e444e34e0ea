import { computed, ref, shallowRef } from 'vue'
import type { AreaRecord } from '@/kernel_module/api/paths'

/** Loads the areas below `parent`; without one, the top level. */
export type LoadAreas = (parent?: AreaRecord) => Promise<AreaRecord[]>

/**
 * Wheels of areas, each listing what lies below the choice on the previous one. `shown` returns the names of the areas
 * that the page shows, from the top level down; the wheels start there if they find them.
 */
export function useAreaWheels(
  depth: number,
  load: LoadAreas,
  shown: () => (string | undefined)[] = () => [],
) {
  const lists = shallowRef<AreaRecord[][]>([])
  const chosen = ref<AreaRecord['id'][]>([])
  const isLoading = ref(false)
  const hasFailed = ref(false)

  const selection = computed(() =>
    lists.value.map((list, level) => list.find(({ id }) => id === chosen.value[level])),
  )

  const areaOnShow = (list: AreaRecord[], level: number) =>
    list.find(({ areaName }) => areaName === shown()[level])

  let latest = 0
  /** Resolves to whether all wheels have a list, once nothing is loading any more. */
  let filled = Promise.resolve(true)

  async function loadFrom(first: number): Promise<boolean> {
    const run = ++latest
    isLoading.value = true
    hasFailed.value = false
    lists.value = lists.value.slice(0, first)
    try {
      for (let level = first; level < depth; level++) {
        const parent = selection.value[level - 1]
        if (level && !parent) break
        const list = await load(parent)
        if (run !== latest) return filled
        lists.value = [...lists.value, list]
        chosen.value = [...chosen.value.slice(0, level), (areaOnShow(list, level) ?? list[0])?.id]
      }
      return true
    } catch {
      if (run !== latest) return filled
      hasFailed.value = true
      return false
    } finally {
      if (run === latest) isLoading.value = false
    }
  }

  const fill = (level = 0): Promise<boolean> => (filled = loadFrom(level))

  function choose(level: number, id: AreaRecord['id']): void {
    if (id === chosen.value[level]) return
    // A wheel may report its position after a choice on an earlier wheel has removed its list.
    if (!lists.value[level]?.some((area) => area.id === id)) return
    chosen.value = [...chosen.value.slice(0, level), id]
    if (level + 1 < depth) void fill(level + 1)
  }

  /** Waits for lists that are loading, and retries once if one has failed. */
  const ready = async (): Promise<boolean> => (await filled) || fill(lists.value.length)

  /** Call it on each opening: the user may have turned the wheels and cancelled, or the page may show another place. */
  function turnBack(): Promise<boolean> {
    for (const [level, list] of lists.value.entries()) {
      const area = areaOnShow(list, level)
      if (area) choose(level, area.id)
    }
    return ready()
  }

  return { lists, chosen, selection, isLoading, hasFailed, fill, choose, ready, turnBack }
}
