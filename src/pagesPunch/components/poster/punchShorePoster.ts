/*
 * Draws the poster that invites friends to the check-ins and wraps it as a component with
 * featurePoster. Everything is placed on the cover in units of its 750 wide design, and using the
 * poster is announced on the bus.
 */
import {
  coverPictures,
  drawPoster,
  heightAt,
  type CoverPoster,
  type DrawPoster,
} from '@/components/poster/drawnPoster'
import { featurePoster } from '@/components/poster/featurePoster'
import { bus } from '@/phone/bus'
import { cutText } from '@/phone/drawnText'

const SMALL_PAGE = 700

const draw: DrawPoster<CoverPoster> = async (data, page) => {
  const { ground, code, photo } = await coverPictures(data)
  const width = Math.trunc(0.7 * page.width)
  const height = heightAt(width, ground)
  // Scales positions only. Text and the round pictures keep their sizes on any page.
  const unit = width / 750
  const small = { size: page.height < SMALL_PAGE ? 9 : 10, isBelow: true }
  const large = { size: 13, isBelow: true }

  return drawPoster({ width, height }, (pen) => {
    // Covers the whole sheet, so it has to be drawn before the rest.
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

/** A poster that invites friends to join the check-ins. */
export default featurePoster({
  draw,
  label: () => '你也来一起打卡吧！',
  // The poster doesn't share anything itself. Whoever listens to this event does the work.
  onUse: () => bus.emit('sharePunch'),
})
