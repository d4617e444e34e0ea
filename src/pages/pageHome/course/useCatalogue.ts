import { ref, shallowRef } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { Path } from '@/kernel_module/api/path'
import type { Banner, Named } from '@/kernel_module/api/paths'
import { cdnUrl } from '@/kernel_module/common/config'
import { $store } from '@/kernel_module/store'
import { problemOf, type Problem } from '@/kernel_module/tools/calls/answers'
import { useLatest } from '@/kernel_module/tools/pages/latest'

const ALL: Named = { id: '', name: '全部' }

const ask = async <T>(path: Path<T[]>, query: Record<string, string> = {}): Promise<T[]> =>
  (await getAction(path, query)) ?? []

/** The school's catalogue: modules contain templates; a template has banners and product categories. */
export function useCatalogue() {
  const begin = useLatest()
  const modules = ref([ALL])
  const moduleIndex = ref(0)
  /** The module whose templates are visible. */
  let shownModule = 0
  const templates = ref<Named[]>()
  const templateIndex = ref(0)
  const banners = ref<Banner[]>([])
  const categories = ref<Named[]>()
  /** Increases with each loaded list of categories, even if it is the same as before. */
  const edition = ref(0)
  const failed = shallowRef<Problem>()

  const houseBanner = () => [{ bannerUrl: cdnUrl('/static/imgs/app/home-banner.png') }]

  function showCategories(list: Named[]) {
    categories.value = list
    edition.value += 1
  }

  async function loadBanners(templateId: string, isLatest: () => boolean) {
    const list = await ask(globel.getClassesBanner, { templateId }).catch(() => banners.value)
    if (isLatest()) banners.value = list.length ? list : houseBanner()
  }

  async function showTemplate(at: number) {
    const isLatest = begin()
    const templateId = templates.value![at].id
    templateIndex.value = at
    failed.value = undefined
    void loadBanners(templateId, isLatest)
    try {
      const list = await ask(globel.getClassifyList, { templateId })
      if (isLatest()) showCategories(list)
    } catch (reason) {
      if (isLatest()) failed.value = problemOf(reason)
    }
  }

  async function showModule(at: number) {
    const isLatest = begin()
    moduleIndex.value = at
    failed.value = undefined
    try {
      const list = await ask(globel.getTemplateList, { subscribeId: modules.value[at].id })
      if (!isLatest()) return
      templates.value = list
      templateIndex.value = 0
      shownModule = at
      if (list.length) return await showTemplate(0)
      banners.value = houseBanner()
      showCategories([])
    } catch (reason) {
      if (!isLatest()) return
      // The refresh failed. Keep the old content, and select its module again.
      if (categories.value) {
        moduleIndex.value = shownModule
        return
      }
      failed.value = problemOf(reason)
      if (!templates.value) banners.value = houseBanner()
    }
  }

  function chooseModule(at: number) {
    $store.course.update({ currentModuleId: modules.value[at].id })
    templates.value = undefined
    categories.value = undefined
    return showModule(at)
  }

  function chooseTemplate(at: number) {
    categories.value = undefined
    return showTemplate(at)
  }

  async function load(chosen = '') {
    const all = chosen ? undefined : showModule(0)
    modules.value = [ALL, ...(await ask(globel.getSubscribeAuditVoList).catch(() => modules.value.slice(1)))]
    const place = modules.value.findIndex(({ id }) => id === chosen)
    await (all ?? showModule(Math.max(place, 0)))
  }

  /** Starts with the module that was chosen last, because the home page restarts after a login. */
  const start = () => load($store.course.currentModuleId)

  /** Starts again with all modules. The old content stays until the responses arrive. */
  function refresh() {
    $store.course.update({ currentModuleId: '' })
    return load()
  }

  function retry() {
    // Without a connection, the modules have failed to load, too.
    if (modules.value.length === 1) return start()
    return templates.value ? showTemplate(templateIndex.value) : showModule(moduleIndex.value)
  }

  return {
    modules,
    moduleIndex,
    templates,
    templateIndex,
    banners,
    categories,
    edition,
    failed,
    chooseModule,
    chooseTemplate,
    start,
    refresh,
    retry,
  }
}
