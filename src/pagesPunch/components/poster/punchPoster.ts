/*
 * Draws the poster for a day with a check-in and wraps it as a component with featurePoster. The
 * drawing loads the pictures, sets the date on the darkened cover and puts the learner's name, the
 * number of days and the code on a strip below it. Horizontal positions are in units of a design
 * 750 wide, while text sizes are fixed.
 */
import {
  coverPictures,
  drawPoster,
  heightAt,
  type CoverPoster,
  type DrawPoster,
} from '@/components/poster/drawnPoster'
import { featurePoster } from '@/components/poster/featurePoster'
import { schoolNow } from '@/kernel_module/utils/util/date'
import { cutText } from '@/phone/drawnText'
import type { Pen } from '@/phone/pen'

export interface PunchPoster extends CoverPoster {
  /** number of days with a check-in */
  fromStartDay?: number | string
}

function writeDay(pen: Pen, centre: number, unit: number) {
  // The date on the poster is that of schoolNow at the time of drawing, and isn't part of the
  // data.
  const today = schoolNow()
  const top = 120 * unit
  const style = { colour: '#fff', align: 'center', isBelow: true } as const
  pen.outline('#fff', centre - 66 * unit, 100 * unit, 132 * unit, 200 * unit)
  pen.write(today.format('DD'), centre, top, { ...style, size: 20 })
  pen.write(today.format('MMM'), centre, top + 20, { ...style, size: 16 })
  pen.write(today.format('YYYY'), centre, top + 40, { ...style, size: 14 })
}

const draw: DrawPoster<PunchPoster> = async (data, page) => {
  const { ground, code, photo } = await coverPictures(data)
  const width = Math.trunc(0.7 * page.width)
  const foot = heightAt(width, ground)
  const unit = width / 750
  const left = 45 * unit
  // The photo ends 15 below the picture, so the name starts under it with 30 units of space.
  const top = foot + 15 + 30 * unit
  const note = { size: 9, colour: '#808080', isBelow: true }

  return drawPoster({ width, height: foot + Math.trunc(0.15 * page.height) }, (pen) => {
    pen.picture(ground, 0, 0, width, foot)
    pen.fill('rgb(0 0 0 / 50%)', 0, 0, width, foot)
    // Must follow the dark layer, or the white date would be dimmed with the picture.
    writeDay(pen, width / 2, unit)
    pen.round(photo, 40 * unit, foot - 15, 30)
    pen.write(cutText(data.name, 8), left, top, { size: 12, isBelow: true })
    pen.write('每日打卡', left, top + 60 * unit, note)
    pen.write(`我已坚持打卡${data.fromStartDay ?? ''}天`, left, top + 120 * unit, note)
    pen.round(code, 500 * unit, foot + 15, 75)
  })
}

/** The poster for a day with a check-in: the theme's picture with the number of days so far. */
export default featurePoster({
  draw,
  // The same sentence as on the poster, so the two have to change together. Without a number, both
  // just leave it out.
  label: ({ fromStartDay = '' }) => `我已坚持打卡${fromStartDay}天`,
})
