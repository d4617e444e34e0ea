import type { CanvasData } from '@/kernel_module/utils/share/posterTypes'
import { cutText } from '@/phone/drawnText'
import type { Pen } from '@/phone/pen'
import { drawPoster, posterPictures } from '../../poster/drawnPoster'
import type { DrawTemplate } from './template'

/** Draws the sharer, the school and the code. `width` and `height` are those of the whole poster. */
type Paint<Name extends string> = (
  pen: Pen,
  sheet: { width: number; height: number; record: CanvasData },
  pictures: Record<Name | 'code', HTMLImageElement | undefined>,
) => void

const GREY = '#666'
const WHITE = '#fff'

/** Draws the background, with a white band of so many pixels below it. */
const onGround =
  <Name extends 'photo' | 'orgLogo'>(band: number, names: Name[], paint: Paint<Name>): DrawTemplate =>
  async (record) => {
    const { canvasWidth: width, canvasHeight, posterUrl, qrcodeUrl } = record
    const height = canvasHeight + band
    const wanted = Object.fromEntries(names.map((name) => [name, record[name]])) as Record<Name, string>
    const pictures = await posterPictures({ ground: posterUrl, code: qrcodeUrl }, wanted)
    return drawPoster({ width, height }, (pen) => {
      pen.picture(pictures.ground, 0, 0, width, canvasHeight)
      paint(pen, { width, height, record }, pictures)
    })
  }

/**
 * The sharer in a capsule on the background, the school in the band. `codeAt`: part of the width, and pixels from the
 * bottom.
 */
export const withCapsule = (codeAt: [part: number, fromEnd: number]): DrawTemplate =>
  onGround(75, ['photo', 'orgLogo'], (pen, { width, height, record }, { photo, orgLogo, code }) => {
    if (record.nickName) pen.fill('#333', 10, 10, 85, 30, 15)
    pen.round(photo, 10, 10, 30, '#333')
    pen.write(cutText(record.nickName, 3), 45, 28, { size: 12, colour: WHITE })
    pen.round(orgLogo, 0.04 * width, height - 55, 30, WHITE)
    pen.write(cutText(record.orgName, 8), 0.18 * width, height - 35, { size: 12, colour: GREY })
    pen.write('长按', 0.63 * width, height - 30, { size: 10, colour: GREY })
    pen.write('识别二维码', 0.52 * width, height - 15, { size: 10, colour: GREY })
    pen.round(code, codeAt[0] * width, height - codeAt[1], width / 4, WHITE)
  })

/** The sharer in the band; the code overlaps the background. */
export const withSharer = onGround(60, ['photo'], (pen, { width, height, record }, { photo, code }) => {
  pen.round(photo, 0.04 * width, height - 45, 30, WHITE)
  pen.write(cutText(record.nickName, 8), 0.18 * width, height - 25, { size: 12, colour: GREY })
  pen.write('长按识别二维码', 0.68 * width, height - 15, { size: 10, colour: GREY })
  pen.round(code, 0.7 * width, height - 95, width / 4, WHITE)
})

/** The school and the code on a background without a band. */
export const withSchool = onGround(0, ['orgLogo'], (pen, { width, height, record }, { orgLogo, code }) => {
  pen.round(orgLogo, 10, 10, 30, WHITE)
  pen.write(cutText(record.orgName, 8), 45, 28, { size: 12, colour: WHITE })
  pen.write('长按识别二维码', 0.65 * width, height - 12, { size: 10, colour: WHITE })
  pen.round(code, 0.68 * width, height - 96, width / 4, WHITE)
})
