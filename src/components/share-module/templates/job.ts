/*
 * Draws two job posters from one record. Both templates are built by withTeacher, which refuses a
 * job without a teacher, loads the pictures, paints the background and then hands over to the
 * template's own paint function. That function places most things through designOf, which turns
 * positions on a 556 by 989 design into pixels of the sheet. The sheet can be higher than the
 * background: the second template adds a band for the code, and its grid is laid over background
 * and band together.
 */
import type { JobPoster } from '@/kernel_module/api/paths'
import type { CanvasData } from '@/kernel_module/utils/share/posterTypes'
import { pieceOf } from '@/phone/drawnText'
import { designGrid, POSTER_FONT, type Pen } from '@/phone/pen'
import { drawPoster, NoPoster, posterPictures } from '../../poster/drawnPoster'
import type { DrawTemplate } from './template'

/** A job with labels in place of its codes. */
type Job = CanvasData & Pick<JobPoster, 'jobName' | 'curDate' | 'posterContent' | 'orgTeacherVo'>

const COLUMNS = 556
const ROWS = 989
const INK = '#343434'
const GREY = '#666666'
const ORANGE = '#FF9E32'
const WHITE = '#fff'

/** Draws at positions in the design's own units. */
function designOf(pen: Pen, sheet: { width: number; height: number }) {
  const { x, y } = designGrid(sheet, COLUMNS, ROWS)
  return {
    /** Shrinks or cuts a text that would not end before `end`. */
    write(
      content: unknown,
      [left, top, end = COLUMNS - left]: readonly [number, number, number?],
      size: number,
      colour: string,
      weight: number | 'bold',
    ) {
      const style = { size: x(size), colour, weight, family: POSTER_FONT }
      // A missing value becomes an empty text instead of the word "undefined". Without an `end`,
      // the right margin equals the left one: from 24, a text may reach 532 and is 508 units wide.
      // Only the first fitted line is drawn.
      const { lines, lettering } = pen.fit([String(content ?? '')], style, x(end - left))
      pen.write(lines[0], x(left), y(top), lettering)
    },
    // The pen takes a diameter, so the radius is doubled. Width and height both derive from the
    // vertical scale, which keeps the picture circular even if the two scales differ.
    round: (image: HTMLImageElement | undefined, left: number, top: number, radius: number) =>
      pen.round(image, x(left), y(top), 2 * y(radius)),
    fill: (colour: string, left: number, top: number, width: number, height: number) =>
      pen.fill(colour, x(left), y(top), x(width), y(height)),
  }
}

type Design = ReturnType<typeof designOf>

interface Content {
  job: Job
  teacher: NonNullable<Job['orgTeacherVo']>
  photo?: HTMLImageElement
  code?: HTMLImageElement
}

/** Both posters recommend the job in a teacher's name. */
const withTeacher =
  (
    bandOf: (width: number) => number,
    paint: (pen: Pen, design: Design, sheet: { width: number; height: number }, content: Content) => void,
  ): DrawTemplate =>
  async (record) => {
    const job = record as Job
    const { canvasWidth: width, canvasHeight, orgTeacherVo: teacher } = job
    // Checked before any picture is requested, and the paint functions can rely on a teacher from
    // here on.
    if (!teacher) throw new NoPoster('Nobody recommends the job.')
    const { ground, code, photo } = await posterPictures(
      { ground: job.posterUrl, code: job.qrcodeUrl },
      { photo: teacher.photo },
    )
    // With a width of 300, a band of 0.38 makes the sheet 114 pixels higher than the background.
    const sheet = { width, height: canvasHeight + bandOf(width) }
    return drawPoster(sheet, (pen) => {
      // The background comes first, since whatever is painted later lies on top of it. It keeps
      // its own height, so it doesn't stretch into the band.
      pen.picture(ground, 0, 0, width, canvasHeight)
      paint(pen, designOf(pen, sheet), sheet, { job, teacher, photo, code })
    })
  }

/** Right edges of the texts on the card, and of those beside its code. */
const CARD_END = 515
const CODE = 400

/** A headline on the background, the job on a white card. */
export const copyWriting = withTeacher(
  () => 0,
  (pen, { write, round, fill }, { width, height }, { job, teacher, photo, code }) => {
    // A bar separates the lines of the headline: "A|B" puts A at 180 and B at 246. Without content
    // there are no lines.
    const lines = job.posterContent?.split('|') ?? []
    lines.forEach((line, at) => write(line, [24, 180 + 66 * at], 52, WHITE, 'bold'))
    fill(WHITE, 26, 60, 75, 8)

    // The white card must precede the photo, texts and code that lie on it.
    fill(WHITE, 23, 632, 512, 299)
    round(photo, 53, 654, 33.5)
    write(teacher.name, [137, 686, CARD_END], 23, INK, 'bold')
    write(teacher.position, [137, 718, CARD_END], 23, INK, 400)
    write(job.salary, [53, 767, CODE], 21, ORANGE, 'bold')
    write(job.jobName, [54, 802, CODE], 23, INK, 400)
    write(job.jobAboutInfo, [54, 850, CARD_END], 18, GREY, 400)
    // `write` cannot centre a text, so the caption uses the pen directly and needs the same grid
    // again for its position and size.
    const { x, y } = designGrid({ width, height }, COLUMNS, ROWS)
    const caption = { size: x(18), colour: GREY, family: POSTER_FONT, align: 'center' } as const
    pen.write('长按识别二维码  查看职位详情', x(278), y(910), caption)
    round(code, 404, 746, 50)
  },
)

const LONGEST_TITLE = 16
/** Right edge of the texts beside the photo. Those below it end there, too. */
const BESIDE_PHOTO = COLUMNS - 38

/** The job on the background, the code in a band below it. */
export const position = withTeacher(
  (width) => 0.38 * width,
  (pen, { write, round }, { width, height }, { job, teacher, photo, code }) => {
    // The band is laid out in fractions of the width and in pixels from the bottom, not in design
    // units. `height` includes the band.
    const size = 0.05 * width
    pen.write('长按识别二维码', size, height - 50, { size, colour: GREY })
    pen.write('进入小程序查看职位详情', size, height - 30, { size, colour: '#999999' })
    pen.round(code, 0.7 * width, height - 80, width / 4, WHITE)

    round(photo, 38, 91, 37.5)
    write(teacher.name, [130, 110, BESIDE_PHOTO], 26, WHITE, 500)
    // A title of 20 characters puts 16 on the first line and 4 on the second; a short one leaves
    // the second empty.
    write(pieceOf(teacher.position, 0, LONGEST_TITLE), [130, 160, BESIDE_PHOTO], 23, WHITE, 500)
    write(pieceOf(teacher.position, LONGEST_TITLE), [130, 190, BESIDE_PHOTO], 23, WHITE, 500)

    write('正在推荐', [38, 256], 23, WHITE, 500)
    write(job.jobName, [38, 325], 45, WHITE, 500)
    write(job.salary, [38, 395], 45, ORANGE, 500)
    write(job.jobAboutInfo, [38, 450], 23, WHITE, 500)
    write('期待你的加入', [38, 693], 23, WHITE, 500)
    write(job.curDate, [38, 724], 18, WHITE, 500)
  },
)
