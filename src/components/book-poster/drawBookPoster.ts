/*
 * Paints the daily poster onto a canvas whose size follows the page and the cover. The pictures
 * are awaited first, because the cover's proportions decide the height. Everything is then painted
 * from back to front in one callback, so later pieces cover earlier ones. Positions mix plain
 * numbers with `unit`, a 750th of the poster's width, while the quote is placed through the design
 * grid.
 */
import { cdnUrl } from '@/kernel_module/common/config'
import { schoolNow } from '@/kernel_module/utils/util/date'
import { pieceOf } from '@/phone/drawnText'
import { designGrid, POSTER_FONT, type Pen } from '@/phone/pen'
import {
  drawPoster,
  heightAt,
  posterPictures,
  type CoverPoster,
  type DrawPoster,
} from '../poster/drawnPoster'

export interface PosterData extends CoverPoster {
  /** the quote, its lines separated by "|" */
  brief?: string
  /** text at the bottom of the poster */
  caption?: string
  /** text before the name */
  origin?: string
}

const GREY = '#808080'
const LIGHT_GREY = '#a0a0a0'
const LONGEST_NAME = 6
/** Minimum height of the band below the cover, with the date and the caption. */
const LOWEST_BAND = 52

/**
 * Empty parts stay, so "a||b" gives three lines with a blank row in the middle.
 */
export const linesOf = ({ brief = '' }: PosterData) => brief.split('|')

function writeDate(pen: Pen, unit: number, top: number) {
  const today = schoolNow()
  const small = { size: 11, colour: LIGHT_GREY, isBelow: true }
  pen.write(today.format('MM/DD'), 125 * unit, top - 3, {
    size: 26,
    colour: GREY,
    align: 'center',
    isBelow: true,
  })
  pen.write(today.format('YYYY'), 280 * unit, top, { ...small, align: 'center' })
  pen.write(today.format('dddd'), 250 * unit, top + 12, small)
}

/** Draws the day's picture with its quote, who recommends it, the date, and a code that opens the page. */
export const drawBookPoster: DrawPoster<PosterData> = async (data, page) => {
  const { ground, code, photo, band } = await posterPictures(
    { ground: data.coverImgUrl, code: data.qrcodeUrl },
    { photo: data.photo, band: cdnUrl('/static/imgs/poster/posterBg.png') },
  )
  // The 20 are the cover's side margins of 10 each: a page 400 wide gives a poster of 300 with a
  // cover of 280.
  const width = Math.trunc(0.7 * page.width) + 20
  const foot = heightAt(width, ground)
  // A page 800 high gives a band of 64; one 600 high would give 48 and gets the minimum of 52.
  const height = foot + Math.max(LOWEST_BAND, Math.trunc(0.08 * page.height))
  const unit = width / 750
  const grid = designGrid({ width, height }, 750, 1334)
  // Without a name the label stays empty, and the whole pill is left out below.
  const label = data.name && `${data.origin ?? ''}${pieceOf(data.name, 0, LONGEST_NAME)}   推荐`

  return drawPoster({ width, height }, (pen) => {
    pen.picture(ground, 10, 10, width - 20, foot)
    if (band) pen.picture(band, 0, foot - 40, width, heightAt(width, band))

    if (label) {
      const pill = pen.widthOf(label, { size: 10 }) + 60
      pen.fill('#333', 35 * unit, 48 * unit, pill, 30, 15)
      // The text starts 95 units inside the pill, clear of the photo, and keeps 10 free at the
      // right. With a unit of 0.4, a pill of 160 leaves 112.
      const inPill = { size: 12, colour: '#fff', isBelow: true, within: pill - 95 * unit - 10 }
      pen.write(label, 130 * unit, 73 * unit, inPill)
    }
    // Comes after the pill, whose left end it covers.
    pen.round(photo, 35 * unit, 48 * unit, 30)

    const style = { colour: '#fff', weight: 'bold', family: POSTER_FONT, isBelow: true } as const
    const quote = pen.fit(linesOf(data), { ...style, size: grid.x(58) }, grid.x(750 - 2 * 60))
    // Rows are 85 design units apart: 250, 335, 420 and so on.
    quote.lines.forEach((line, at) => pen.write(line, grid.x(60), grid.y(250 + 85 * at), quote.lettering))

    writeDate(pen, unit, foot)
    pen.write(data.caption, width / 2, height - 10, { size: 13, colour: LIGHT_GREY, align: 'center' })
    pen.round(code, 570 * unit, foot - 25, 55)
  })
}
