import { drawPoster, posterPictures, type DrawPoster } from './drawnPoster'
import { today } from '@/kernel_module/utils/util'
import { breakText, pieceOf } from '@/phone/drawnText'

export interface DetailPoster {
  cover?: string
  /** name of the shared thing */
  title?: string
  /** the sharer, and the text below the name */
  name?: string
  photo?: string
  line: string
  hint: string
  /** maximum length of the second line of a title that is too long */
  lastLine?: number
  qrcodeUrl: string
}

const LINE = 14

function titleLines({ title = '', lastLine = LINE }: DetailPoster): string[] {
  const lines = breakText(title, LINE, 2)
  if (title.length > 2 * LINE) lines[1] = `${pieceOf(title, LINE, LINE + lastLine)}...`
  return lines
}

/** Width of the saved picture on every screen. */
const WIDTH = 840
const HEIGHT = 1143
const COVER_WIDTH = 820
/** The cover height that `HEIGHT` was designed for. */
const COVER_HEIGHT = 550

/** Draws the cover, the sharer, the title and the code, as wide as the page. */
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
