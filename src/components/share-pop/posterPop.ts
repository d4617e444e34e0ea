import { defineComponent, h, shallowRef } from 'vue'
import type { CodeTarget } from '@/kernel_module/utils/share/pageCode'
import type { PosterView } from '../poster/featurePoster'
import SharePop, { type PosterCode } from './share-pop.vue'
import type { ShareWay } from './ways'

/** What a share pop-up with a poster of its own consists of. */
export interface PosterPlan<Data> {
  target: () => CodeTarget | Promise<CodeTarget>
  /** data for the poster, besides the code and the sharer */
  poster: (code: PosterCode) => Data
  ways?: ShareWay[]
}

type PopUp<Props> = new () => { $props: Props; open(): void; close(): void }

/** Creates a share pop-up with a poster of its own. Pages render it and call its `open()`. */
export function posterPop<Props extends object, Data extends object>(
  poster: PosterView<Data>,
  given: (keyof Props & string)[],
  plan: (props: Props) => PosterPlan<Data>,
): PopUp<Props> {
  const pop = defineComponent({
    props: given,
    inheritAttrs: false,
    setup(props, { expose }) {
      const { target, poster: dataOf, ways } = plan(props as Props)
      const frame = shallowRef<InstanceType<typeof SharePop>>()
      const posterData = shallowRef<Data>()

      expose({ open: () => frame.value?.open(), close: () => frame.value?.close() })

      return () => [
        h(SharePop, {
          ref: frame,
          target,
          ways,
          onMade: (code: PosterCode) => (posterData.value = dataOf(code)),
        }),
        posterData.value &&
          h(poster, { posterData: posterData.value, onClosePoster: () => (posterData.value = undefined) }),
      ]
    },
  })
  return pop as unknown as PopUp<Props>
}
