import { defineComponent, h, shallowRef } from 'vue'
import { globel } from '@/kernel_module/api/globel'
import type { PosterRequest, TemplateTab } from '@/kernel_module/utils/share/posterTypes'
import type { CodeTarget } from '@/kernel_module/utils/share/pageCode'
import type { ShareWay } from '../share-pop/ways'
import TemplatePop from './template-pop.vue'

export const threeTabs = (...types: TemplateTab['type'][]): TemplateTab[] =>
  types.map((type, at) => ({ title: `模版${'一二三'[at]}`, type }))

/** For things with one fixed picture, or with a background that the gateway chooses. */
export const GENERAL = threeTabs('templateOne', 'templateTwo', 'templateThree')

/** A different background each time, by type: "7000" goods of the points store, "3065" documents, "1001" articles. */
export const groundOf = (type: string, id?: string): PosterRequest => ({
  url: globel.getAllTypeRanPoster,
  data: { type, id },
  jobId: id,
})

export interface SharedRecord {
  id?: string
  name?: string
}

/** The props that a page passes to its pop-up. */
export interface PopProps<Item> {
  /** the record to share */
  jobDetailItem?: Item
  /** the same record, under the names that some pages use */
  postDetail?: Item
  pageQuery?: Item
  /** the consultant of people who open the code; default: the sharer's own */
  handleUserId?: string
  /** sent as it is */
  regType?: number | string
  /** the page that the code opens, if several pages use the pop-up */
  posterRoute?: string
  titleList?: TemplateTab[]
}

export interface PopRow<Item> {
  tabs: TemplateTab[]
  /** where the user can share it; default: a chat and Moments */
  ways?: ShareWay[]
  /** the page that the code opens */
  page: (
    item: Partial<Item>,
    props: PopProps<Item>,
  ) => Pick<CodeTarget, 'route' | 'query' | 'consultants' | 'more'>
  relationId?: (item: Partial<Item>) => string | undefined
  /** the background, and other data for the templates */
  poster: (item: Partial<Item>) => PosterRequest
  /** a picture above the choices */
  picture?: (item: Partial<Item>) => string | undefined
  /** used if the page passes none */
  regType?: number | string
  /** there is nothing to choose: `open()` makes the poster */
  startsAtOnce?: boolean
  hidesVideo?: boolean
  layout?: string
  /** runs when the poster has its code */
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

/** Creates a share pop-up. Pages render it and call its `open()`. */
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
