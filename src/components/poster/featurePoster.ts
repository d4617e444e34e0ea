import { h, type FunctionalComponent } from 'vue'
import type { WechatScene } from '@/phone/wechat'
import type { DrawPoster } from './drawnPoster'
import PosterFrame from './poster-frame.vue'

interface PosterRow<Data> {
  draw: DrawPoster<Data>
  /** describes the poster for screen readers */
  label: (data: Data) => string
  /** runs before the poster is shared or saved, even if that fails */
  onUse?: () => void
  /** stays open after it has been shared */
  staysOpen?: boolean
  /** doesn't emit "canvasShow" when the poster appears */
  isQuiet?: boolean
}

/** Type of a poster component, for the pages and pop-ups that show it. */
export type PosterView<Data> = new () => {
  $props: { posterData: Data; onClosePoster?: (event: { msg: false }) => unknown }
}

/** Creates a poster with a share button. For other buttons, write a component around `poster-frame`. */
export function featurePoster<Data extends { scene?: WechatScene }>({ label, ...row }: PosterRow<Data>) {
  const poster: FunctionalComponent<{ posterData: Data }> = ({ posterData }) =>
    h(PosterFrame<Data>, { ...row, posterData, label: label(posterData) })
  poster.props = ['posterData']
  return poster as unknown as PosterView<Data>
}
