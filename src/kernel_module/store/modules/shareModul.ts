import { defineStore } from 'pinia'
import { showToast } from '@/phone/screen'
import { useLatest } from '../../tools/pages/latest'
import type { CanvasData, PosterRequest, TemplateTab, TemplateType } from '../../utils/share/posterTypes'
import { personal } from '../sessionEnd'

type EntryKey = `${TemplateType}_canvasData`

interface ShareModulState extends Partial<Record<EntryKey, CanvasData | ''>> {
  currentTab: TemplateType | ''
  titleList: TemplateTab[]
  params: PosterRequest
  /** asks the component that shows the sheet to close it */
  isClosePoster: boolean
  /** A poster covers the page. Hide native videos, which the phone draws on top of everything. */
  posterShow: boolean
}

export const getShareModuleStateKey = (type: TemplateType): EntryKey => `${type}_canvasData`

const begin = useLatest()

/** The share sheet: its templates, the selected one, and the data of each. */
export const useShareModulStore = personal(
  defineStore('shareModul', {
    state: (): ShareModulState => ({
      currentTab: '',
      titleList: [],
      params: {},
      isClosePoster: false,
      posterShow: false,
    }),
    actions: {
      update(payload: Partial<ShareModulState>) {
        Object.assign(this.$state, payload)
      },

      /** Also makes `getCanvasData` ignore responses for an earlier poster. */
      clearCanvasDatas() {
        begin()
        for (const { type } of this.titleList) this.$state[getShareModuleStateKey(type)] = ''
      },

      /** Loads the data of a poster. Rejects after a toast if there is none. A newer call replaces this one. */
      async getCanvasData({ type }: { type?: TemplateType } = {}): Promise<void> {
        const wanted = type || this.currentTab
        if (!wanted) return
        const { params } = this
        const isLatest = begin()
        const { fetchCanvasInfo, loaders } = await import('../../utils/share/posterRecords')
        const record = await loaders[wanted](params)
        if (!isLatest()) return
        const layout = await fetchCanvasInfo(record.posterUrl).catch((error) => {
          if (isLatest()) showToast({ title: '暂无海报', duration: 1000 })
          throw error
        })
        if (isLatest()) this.update({ [getShareModuleStateKey(wanted)]: { ...record, ...layout } })
      },
    },
  }),
)
