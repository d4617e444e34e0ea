import { h, type FunctionalComponent } from 'vue'
import type { WechatScene } from '@/phone/wechat'
import type { DrawPoster } from './drawnPoster'
import PosterFrame from './poster-frame.vue'

interface PosterRow<Data> {
  draw: DrawPoster<Data>
  /** what is on it, for who can't see it */
  label: (data: Data) => string
  /** before it goes out, whatever comes of it */
  onUse?: () => void
  /** also after it has been shared */
  staysOpen?: boolean
  /** the page below is not told when it stands */
  isQuiet?: boolean
}

/** What pages and pop-ups know of a poster that they place. */
export type PosterView<Data> = new () => {
  $props: { posterData: Data; onClosePoster?: (event: { msg: false }) => unknown }
}

/** A poster with a button to share it, out of its row. One with other buttons is a component around `poster-frame`. */
export function featurePoster<Data extends { scene?: WechatScene }>({ label, ...row }: PosterRow<Data>) {
  const poster: FunctionalComponent<{ posterData: Data }> = ({ posterData }) =>
    h(PosterFrame<Data>, { ...row, posterData, label: label(posterData) })
  poster.props = ['posterData']
  return poster as unknown as PosterView<Data>
}
