import { defineComponent, h, onMounted, shallowRef } from 'vue'
import type { PosterRequest, TemplateTab } from '@/kernel_module/store/modules/shareModul'
import type { CodeTarget } from '@/kernel_module/utils/share/pageCode'
import type { ShareWay } from '../share-pop/ways'
import TemplatePop from './template-pop.vue'

const NAMES = ['模版一', '模版二', '模版三']

/** On a ground that the gateway chooses, or the pop-up's own. */
export const GENERAL: TemplateTab[] = (['templateOne', 'templateTwo', 'templateThree'] as const).map(
  (type, at) => ({ title: NAMES[at], type }),
)

/** On a ground of the pop-up's own, which the gateway counts. */
export const ESTIMATE: TemplateTab[] = (['estimateOne', 'estimateTwo', 'estimateThree'] as const).map(
  (type, at) => ({ title: NAMES[at], type }),
)

/** What a page gives its pop-up. */
export interface PopProps<Item> {
  /** the record that is shared */
  jobDetailItem?: Item
  /** the same, under the name that some pages use */
  postDetail?: Item
  /** the consultant of whoever comes by the code; the sharer's own when absent */
  handleUserId?: string
  /** goes out as it is given */
  regType?: number | string
  /** the page that the code opens, where the pop-up serves several */
  posterRoute?: string
  titleList?: TemplateTab[]
}

export interface PopRow<Item> {
  tabs: TemplateTab[]
  /** where it can be shared: a chat and Moments when absent */
  ways?: ShareWay[]
  /** the page that the code opens */
  page: (
    item: Partial<Item>,
    props: PopProps<Item>,
  ) => Pick<CodeTarget, 'route' | 'query' | 'consultants' | 'more'>
  relationId?: (item: Partial<Item>) => string | undefined
  /** the ground, and whatever else the templates need */
  poster: (item: Partial<Item>) => PosterRequest
  /** a picture above the choices */
  picture?: (item: Partial<Item>) => string | undefined
  /** sent where the page gives none */
  regType?: number | string
  /** there is nothing to choose: the poster is made as soon as the page places the pop-up */
  startsAtOnce?: boolean
  hidesVideo?: boolean
  layout?: string
  /** once the poster has its code */
  onMade?: (item: Partial<Item>, props: PopProps<Item>) => void
}

type PopUp<Item> = new () => { $props: PopProps<Item>; open(): void; close(): void }

const given = ['jobDetailItem', 'postDetail', 'handleUserId', 'regType', 'posterRoute', 'titleList']

/** A share pop-up out of its row. Pages place it and call its `open()`. */
export function templatePop<Item extends { id?: string }>(row: PopRow<Item>): PopUp<Item> {
  const pop = defineComponent({
    props: given,
    inheritAttrs: false,
    setup(all, { expose }) {
      const props = all as PopProps<Item>
      const frame = shallowRef<InstanceType<typeof TemplatePop>>()
      const item = (): Partial<Item> => props.jobDetailItem ?? props.postDetail ?? {}

      const target = (): CodeTarget => ({
        ...row.page(item(), props),
        regType: props.regType ?? row.regType ?? '',
        relationId: row.relationId ? row.relationId(item()) : item().id,
        handleUserId: props.handleUserId,
      })

      expose({ open: () => frame.value?.open(), close: () => frame.value?.close() })
      if (row.startsAtOnce) onMounted(() => frame.value?.start())

      return () =>
        h(TemplatePop, {
          ref: frame,
          target,
          tabs: props.titleList ?? row.tabs,
          request: () => row.poster(item()),
          ways: row.ways,
          picture: row.picture?.(item()),
          isNameless: row.startsAtOnce,
          layout: row.layout,
          hidesVideo: row.hidesVideo,
          onMade: () => row.onMade?.(item(), props),
        })
    },
  })
  return pop as unknown as PopUp<Item>
}
