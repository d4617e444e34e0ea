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
  /** asks whoever shows the sheet to take it away */
  isClosePoster: boolean
  /** a poster lies over the page: videos that the phone draws above everything have to go */
  posterShow: boolean
}

export const getShareModuleStateKey = (type: TemplateType): EntryKey => `${type}_canvasData`

const begin = useLatest()

/** The share sheet with its templates: which one is on show, and what each is drawn from. */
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

      /** What is still on its way for an earlier poster no longer counts. */
      clearCanvasDatas() {
        begin()
        for (const { type } of this.titleList) this.$state[getShareModuleStateKey(type)] = ''
      },

      /** Rejects when there is no poster, which the learner has been told by then; a newer question overtakes it. */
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
