import { cutText } from '@/phone/drawnText'
import { coverPictures, drawPoster, heightAt, type CoverPoster, type DrawPoster } from './drawnPoster'
import { featurePoster } from './featurePoster'
import { tellShared } from './tellShared'

export interface FriendPoster extends CoverPoster {
  /** what the friend is invited to */
  posterName?: string
  /** the line below the sharer's name */
  posterTitle?: string
}

/**
 * Draws the cover, and below it the invitation and the code. On a narrow page, long texts are squeezed to end before
 * the code.
 */
export const drawFriendPoster: DrawPoster<FriendPoster> = async (data, page) => {
  const { ground, code, photo } = await coverPictures(data)
  const width = Math.trunc(0.7 * page.width)
  const cover = heightAt(width, ground)
  const unit = width / 750
  const title = { size: 12, weight: 'bold', within: 690 * unit } as const
  const note = { size: 12, colour: '#bbb', isBelow: true, within: 260 * unit }

  return drawPoster({ width, height: cover + Math.trunc(0.3 * page.height) }, (pen) => {
    pen.picture(ground, 0, 0, width, cover)
    pen.write(cutText(data.posterName, 20), 30 * unit, cover + 100 * unit, title)
    pen.round(photo, 30 * unit, cover + 350 * unit, 30)
    pen.write(cutText(data.name, 8), 130 * unit, cover + 360 * unit, note)
    pen.write(cutText(data.posterTitle, 10), 130 * unit, cover + 400 * unit, note)
    pen.picture(code, 400 * unit, cover + 220 * unit, 100, 100)
  })
}

/** Invites friends to what the cover shows, such as a form or a group purchase. */
export default featurePoster({
  draw: drawFriendPoster,
  label: ({ posterName = '', posterTitle = '邀请海报' }) => `${posterName}，${posterTitle}`,
  onUse: tellShared,
})
