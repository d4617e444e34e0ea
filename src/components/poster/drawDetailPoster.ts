import { drawPoster, posterPictures, type DrawPoster } from './drawnPoster'
import { today } from '@/kernel_module/utils/util'
import { breakText, pieceOf } from '@/phone/drawnText'

export interface DetailPoster {
  cover?: string
  /** what is shared */
  title?: string
  /** who shares it, and the line about it */
  name?: string
  photo?: string
  line: string
  hint: string
  /** so many characters of a longer title stand before the dots in its second line */
  lastLine?: number
  qrcodeUrl: string
}

const LINE = 14

function titleLines({ title = '', lastLine = LINE }: DetailPoster): string[] {
  const lines = breakText(title, LINE, 2)
  if (title.length > 2 * LINE) lines[1] = `${pieceOf(title, LINE, LINE + lastLine)}...`
  return lines
}

/** The saved picture is as wide, whatever the screen. */
const WIDTH = 840
const HEIGHT = 1143
const COVER_WIDTH = 820
/** The cover's height that the poster's own is meant for. */
const COVER_HEIGHT = 550

/** As wide as the page: the cover, who shares it, its name and the code. */
export const drawDetailPoster: DrawPoster<DetailPoster> = async (data, page) => {
  const { ground, code, photo } = await posterPictures(
    { ground: data.cover, code: data.qrcodeUrl },
    { photo: data.photo },
  )
  const unit = page.width / WIDTH
  const cover = (COVER_WIDTH * ground.height) / ground.width
  const top = cover + 38
  const size = { width: page.width, height: (HEIGHT + cover - COVER_HEIGHT) * unit, sharpness: 1 / unit }

  return drawPoster(size, (pen) => {
    pen.context.scale(unit, unit)
    const grey = '#ccc'
    pen.picture(ground, 10, 10, COVER_WIDTH, cover)

    pen.round(photo, 44, top, 74)
    pen.write(data.name, 128, top + 32, { size: 22 })
    pen.write(`${today('.')} ${data.line}`, 128, top + 64, { size: 22, colour: grey })
    titleLines(data).forEach((line, at) => pen.write(line, 44, top + 170 + at * 76, { size: 48 }))

    pen.fill(grey, 44, top + 306, 732, 3)
    pen.round(code, 44, top + 359, 136)
    pen.write('长按小程序二维码', 220, top + 412, { size: 26, colour: grey })
    pen.write(data.hint, 220, top + 471, { size: 26, colour: grey })
  })
}
