/*
 * Builds an invitation poster with the cover across its full width and the text, photo and code in
 * a strip beneath. The pictures are loaded first, because the cover's proportions set the height
 * of the sheet and the start of everything below it.
 */
import { cutText } from '@/phone/drawnText'
import type { WechatScene } from '@/phone/wechat'
import { drawPoster, heightAt, posterPictures, type DrawPoster } from './drawnPoster'

export interface FriendPoster {
  coverImgUrl?: string
  /** what the friend is invited to */
  posterName?: string
  /** who invites, and the line below the name */
  name?: string
  photo?: string
  posterTitle?: string
  qrcodeUrl: string
  scene?: WechatScene
}

/** The cover, below it the invitation and the code. */
export const drawFriendPoster: DrawPoster<FriendPoster> = async (data, page) => {
  const { ground, code, photo } = await posterPictures(
    { ground: data.coverImgUrl, code: data.qrcodeUrl },
    { photo: data.photo },
  )
  const width = Math.trunc(0.7 * page.width)
  const cover = heightAt(width, ground)
  // Positions scale with the width, but font sizes, photo and code don't. On a 375 × 667 page, the
  // width is 262 and the strip 200 high; the code starts 220 * 0.349 = 77 below the cover and ends
  // at 177.
  const unit = width / 750
  const note = { size: 12, colour: '#bbb', isBelow: true }

  return drawPoster({ width, height: cover + Math.trunc(0.3 * page.height) }, (pen) => {
    pen.picture(ground, 0, 0, width, cover)
    pen.write(cutText(data.posterName, 20), 30 * unit, cover + 100 * unit, { size: 12, weight: 'bold' })
    pen.round(photo, 30 * unit, cover + 350 * unit, 30)
    pen.write(cutText(data.name, 8), 130 * unit, cover + 360 * unit, note)
    pen.write(cutText(data.posterTitle, 10), 130 * unit, cover + 400 * unit, note)
    pen.picture(code, 400 * unit, cover + 220 * unit, 100, 100)
  })
}
