import { defineComponent, h, shallowRef } from 'vue'
import { globel } from '@/kernel_module/api/globel'
import type { PosterRequest, TemplateTab } from '@/kernel_module/utils/share/posterTypes'
import type { CodeTarget } from '@/kernel_module/utils/share/pageCode'
import type { ShareWay } from '../share-pop/ways'
import TemplatePop from './template-pop.vue'

export const threeTabs = (...types: TemplateTab['type'][]): TemplateTab[] =>
  types.map((type, at) => ({ title: `模版${'一二三'[at]}`, type }))

/** For what has a ground that the gateway chooses, or one fixed picture. */
export const GENERAL = threeTabs('templateOne', 'templateTwo', 'templateThree')

/** Another ground each time, for things of all kinds: "7000" goods for points, "3065" documents, "1001" articles. */
export const groundOf = (type: string, id?: string): PosterRequest => ({
  url: globel.getAllTypeRanPoster,
  data: { type, id },
  jobId: id,
})

export interface SharedRecord {
  id?: string
  name?: string
}

/** What a page gives its pop-up. */
export interface PopProps<Item> {
  /** the record that is shared */
  jobDetailItem?: Item
  /** the same, under the names that some pages use */
  postDetail?: Item
  pageQuery?: Item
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
  /** there is nothing to choose: `open()` makes the poster */
  startsAtOnce?: boolean
  hidesVideo?: boolean
  layout?: string
  /** once the poster has its code */
  onMade?: (item: Partial<Item>, props: PopProps<Item>) => void
}

type PopUp<Item> = new () => { $props: PopProps<Item>; open(): void; close(): void }

const given = [
  'jobDetailItem',
  'postDetail',
  'pageQuery',
  'handleUserId',
  'regType',
  'posterRoute',
  'titleList',
]

/** A share pop-up out of its row. Pages place it and call its `open()`. */
export function templatePop<Item extends object>(row: PopRow<Item>): PopUp<Item> {
  const pop = defineComponent({
    props: given,
    inheritAttrs: false,
    setup(all, { expose }) {
      const props = all as PopProps<Item>
      const frame = shallowRef<InstanceType<typeof TemplatePop>>()
      const item = (): Partial<Item> => props.jobDetailItem ?? props.postDetail ?? props.pageQuery ?? {}

      const target = (): CodeTarget => ({
        ...row.page(item(), props),
        regType: props.regType ?? row.regType ?? '',
        relationId: row.relationId ? row.relationId(item()) : (item() as SharedRecord).id,
        handleUserId: props.handleUserId,
      })

      expose({
        open: () => (row.startsAtOnce ? frame.value?.start() : frame.value?.open()),
        close: () => frame.value?.close(),
      })

      return () =>
        h(TemplatePop, {
          ref: frame,
          target,
          tabs: props.titleList ?? row.tabs,
          first: row.tabs[0].type,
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
