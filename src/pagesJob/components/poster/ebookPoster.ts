/*
 * Lays out and paints a book's share poster, then hands the drawing to `featurePoster`. The
 * pictures are loaded first, because the heights of the poster and the cover are derived from
 * them. Most offsets count in units of 1/750 of the poster's width, and later calls paint over
 * earlier ones, so the background comes first.
 */
import {
  drawPoster,
  heightAt,
  posterPictures,
  type CoverPoster,
  type DrawPoster,
} from '@/components/poster/drawnPoster'
import { featurePoster } from '@/components/poster/featurePoster'
import { cdnUrl } from '@/kernel_module/common/config'
import { cutText } from '@/phone/drawnText'

export interface EbookPoster extends CoverPoster {
  /** the book */
  posterName?: string
  brief?: string
  orgLogo?: string
  orgName?: string
}

/** Minimum distance of the slogan from the bottom edge, in px: on a small phone, it would overlap the frame. */
const SLOGAN = 50

const draw: DrawPoster<EbookPoster> = async (data, page) => {
  const { ground, code, frame, cover, photo, logo } = await posterPictures(
    { ground: cdnUrl('/static/imgs/poster/bgposter.png'), code: data.qrcodeUrl },
    {
      frame: cdnUrl('/static/imgs/poster/ebookPoster.png'),
      cover: data.coverImgUrl,
      photo: data.photo,
      logo: data.orgLogo,
    },
  )
  const width = Math.trunc(0.8 * page.width)
  const height = heightAt(width, ground)
  // On a page 375 px wide, the poster is 300 px wide and a unit is 0.4 px.
  const unit = width / 750
  const coverWidth = Math.trunc(0.5 * width)
  const coverHeight = cover ? heightAt(coverWidth, cover) : 0
  // The cover starts at 270 units, so the title is 90 units below its lower edge. Without a cover,
  // the title moves up.
  const title = coverHeight + 360 * unit

  return drawPoster({ width, height }, (pen) => {
    pen.picture(ground, 0, 0, width, height)
    pen.picture(frame, 20, 30, width - 40, height - 60)

    pen.round(photo, 85 * unit, 105 * unit, 35)
    pen.write(cutText(data.name, 10), 200 * unit, 108 * unit, { size: 13, isBelow: true })
    const grey = { size: 12, colour: '#808080', isBelow: true } as const
    pen.write('在墨岚发现了一本好书', 200 * unit, 156 * unit, grey)

    const centred = { align: 'center', isBelow: true, within: width - 70 } as const
    pen.picture(cover, Math.trunc((width - coverWidth) / 2), 270 * unit, coverWidth, coverHeight)
    pen.write(cutText(`《${data.posterName ?? ''}》`, 16), width / 2, title, { ...centred, size: 14 })
    pen.write(cutText(data.brief, 18), width / 2, title + 60 * unit, { ...centred, size: 12 })

    pen.round(logo, 75 * unit, height - 270 * unit, 30)
    pen.write(cutText(data.orgName, 8), 170 * unit, height - 245 * unit, { size: 13, isBelow: true })
    pen.round(code, 520 * unit, height - 300 * unit, 55)
    const slogan = { ...grey, ...centred, colour: '#a0a0a0' }
    // At 0.4 px per unit, 130 units are 52 px and decide. On a page 360 px wide they would be
    // 49.92 px, so the minimum of 50 applies.
    const sloganTop = height - Math.max(130 * unit, SLOGAN)
    pen.write('墨岚带你读好书·解决职业成长难题', width / 2, sloganTop, slogan)
  })
}

/** The poster of a book, with the learner who recommends it and the school. */
export default featurePoster({ draw, label: ({ posterName = '' }) => `《${posterName}》` })
