import { drawPoster, posterPictures, type DrawPoster, type PageBox } from '@/components/poster/drawnPoster'
import { cdnUrl } from '@/kernel_module/common/config'
import { breakText, cutText, pieceOf } from '@/phone/drawnText'
import type { WechatScene } from '@/phone/wechat'

export interface PuzzlePoster {
  /** the learner who opened the group */
  studentName?: string
  photo?: string
  /** the request to friends */
  title?: string
  /** product name */
  name?: string
  coverImgUrl?: string
  originalPrice?: string | number
  /** label of the price, with its colon */
  type?: string
  qrcodeUrl: string
  scene?: WechatScene
}

const COLUMNS = 360
const ROWS = 520
/** Share of the page's width that stays free below the poster for its buttons. */
const STRIP = 130 / 750

/** As high as the page allows, but never wider than the page. */
function sizeOn(page: PageBox) {
  const height = page.height - page.header - STRIP * page.width
  const width = Math.trunc((height / ROWS) * COLUMNS)
  const widest = page.width - 20
  return width > widest
    ? { width: widest, height: Math.trunc((widest / COLUMNS) * ROWS) }
    : { width, height: Math.trunc(height) }
}

/** The first line, beside the cover, has room for eight characters; the second one for nine. */
const linesOf = (name = '') => [pieceOf(name, 0, 8), ...breakText(pieceOf(name, 8), 9, 1)]

/** Draws the learner, the product and a QR code that opens the group. */
export const drawPuzzlePoster: DrawPoster<PuzzlePoster> = async (data, page) => {
  const { ground, code, photo, cover } = await posterPictures(
    { ground: cdnUrl('/static/imgs/common/shareBackground.png'), code: data.qrcodeUrl },
    { photo: data.photo, cover: data.coverImgUrl },
  )
  const size = sizeOn(page)
  const unit = size.height / ROWS
  const price = data.originalPrice ?? ''

  return drawPoster(size, (pen) => {
    pen.picture(ground, 0, 0, size.width, size.height)
    pen.context.scale(unit, unit)
    const white = { size: 18, colour: '#fff' }
    const dark = { size: 18, colour: '#555' }

    pen.inCircle(155, 35, 50, () => pen.picture(photo, 150, 25, 60, 60))
    pen.write(cutText(data.studentName, 16), 175, 120, { ...white, align: 'center' })
    pen.write(cutText(data.title, 16), 115, 150, white)

    pen.picture(cover, 40, 220, 120, 105)
    linesOf(data.name).forEach((line, at) => pen.write(line, 180, 235 + at * 25, dark))
    pen.write(`￥${price}`, 180, 320, { size: 16, colour: '#f00' })
    pen.fill('#ff6100', 180, 270, 120, 25, 10 / unit)
    // Squeeze longer labels and prices: beyond the orange bar, they would be white on white.
    pen.write(data.type, 188, 290, { size: 14, colour: '#fff', within: 60 })
    pen.write(`${price}元`, 250, 290, { size: 14, colour: '#fff', within: 46 })

    pen.picture(code, 135, 365, 80, 80)
    pen.write('长按识别小程序二维码', 120, 465, { size: 12, colour: '#999' })
  })
}
