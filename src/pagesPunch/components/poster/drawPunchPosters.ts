/*
 * Draws two check-in pictures: an invitation to a theme and a sign for the current day. Both first
 * load their pictures, then derive the sizes from the page and the ground picture, and only then
 * draw with the pen. Positions are in units of a design 750 wide, while text sizes and the sizes
 * of round pictures are fixed.
 */
import dayjs from 'dayjs'
import { drawPoster, heightAt, posterPictures, type DrawPoster } from '@/components/poster/drawnPoster'
import { cutText } from '@/phone/drawnText'
import type { Pen } from '@/phone/pen'
import type { WechatScene } from '@/phone/wechat'

export interface PunchPoster {
  /** who invites, or has punched */
  name?: string
  photo?: string
  coverImgUrl?: string
  qrcodeUrl: string
  /** days punched so far */
  fromStartDay?: number | string
  scene?: WechatScene
}

/**
 * Pages lower than this get small text in size 9 instead of 10.
 */
const SMALL_PAGE = 700

const picturesOf = ({ coverImgUrl, qrcodeUrl, photo }: PunchPoster) =>
  posterPictures({ ground: coverImgUrl, code: qrcodeUrl }, { photo })

/** Invites to a theme. */
export const drawPunchInvitation: DrawPoster<PunchPoster> = async (data, page) => {
  const { ground, code, photo } = await picturesOf(data)
  const width = Math.trunc(0.7 * page.width)
  const height = heightAt(width, ground)
  // On a page 375 wide, the poster is 262 wide and a unit is about 0.35, so a left of 84 units
  // lands near 29.
  const unit = width / 750
  const small = { size: page.height < SMALL_PAGE ? 9 : 10, isBelow: true }
  const large = { size: 13, isBelow: true }

  return drawPoster({ width, height }, (pen) => {
    // The ground has to come first, as everything drawn later lies on top of it.
    pen.picture(ground, 0, 0, width, height)
    pen.round(photo, 84 * unit, 390 * unit, 20)
    pen.write(cutText(data.name, 8), 154 * unit, 405 * unit, small)
    pen.write('每日打卡', 84 * unit, 490 * unit, large)
    pen.write('我加入了一个很棒的打卡课程', 84 * unit, 570 * unit, small)
    pen.write('你也来一起打卡吧！', 84 * unit, 605 * unit, small)
    pen.write('长按识别小程序码', 84 * unit, 825 * unit, small)
    pen.write('查看课程', 84 * unit, 870 * unit, { ...large, colour: '#6f54dd' })
    pen.round(code, 350 * unit, 730 * unit, 75)
  })
}

/**
 * Writes day, month and year below each other in a frame around the centre. The frame is 132 units
 * wide, hence the 66 to the left. The lines are a fixed 20 apart, as their text doesn't scale with
 * the unit.
 */
function writeDay(pen: Pen, centre: number, unit: number) {
  const today = dayjs()
  const top = 120 * unit
  const style = { colour: '#fff', align: 'center', isBelow: true } as const
  pen.outline('#fff', centre - 66 * unit, 100 * unit, 132 * unit, 200 * unit)
  pen.write(today.format('DD'), centre, top, { ...style, size: 20 })
  pen.write(today.format('MMM'), centre, top + 20, { ...style, size: 16 })
  pen.write(today.format('YYYY'), centre, top + 40, { ...style, size: 14 })
}

/** The day's sign: what has been kept up, over the theme's picture. */
export const drawDaySign: DrawPoster<PunchPoster> = async (data, page) => {
  const { ground, code, photo } = await picturesOf(data)
  const width = Math.trunc(0.7 * page.width)
  // The lower edge of the theme's picture. The strip with name, note and code starts here.
  const foot = heightAt(width, ground)
  const unit = width / 750
  const left = 45 * unit
  const top = foot + 15 + 30 * unit
  const note = { size: 9, colour: '#808080', isBelow: true }

  // The strip adds 15% of the page's height: 100 on a page 667 high.
  return drawPoster({ width, height: foot + Math.trunc(0.15 * page.height) }, (pen) => {
    pen.picture(ground, 0, 0, width, foot)
    // Darkens the picture so that the white date stays readable, so it must come after the picture
    // and before the date.
    pen.fill('rgb(0 0 0 / 50%)', 0, 0, width, foot)
    writeDay(pen, width / 2, unit)
    // With a size of 30, the photo lies half on the picture and half on the strip.
    pen.round(photo, 40 * unit, foot - 15, 30)
    pen.write(cutText(data.name, 8), left, top, { size: 12, isBelow: true })
    pen.write('每日打卡', left, top + 60 * unit, note)
    pen.write(`我已坚持打卡${data.fromStartDay ?? ''}天`, left, top + 120 * unit, note)
    pen.round(code, 500 * unit, foot + 15, 75)
  })
}
