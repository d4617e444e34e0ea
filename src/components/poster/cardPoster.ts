/*
 * Draws a teacher's business card as a picture and hands the drawing function to featurePoster.
 * The pictures are loaded first, because the height of the card follows from its background. Then
 * everything is painted in order, background first, so that later parts lie on top. Most positions
 * are given on a 750-wide design and scaled by unit, while font sizes and icon sizes are fixed.
 */
import type { TeacherCard } from '@/kernel_module/api/paths'
import { cdnUrl } from '@/kernel_module/common/config'
import { cutText, pieceOf } from '@/phone/drawnText'
import type { Pen } from '@/phone/pen'
import type { WechatScene } from '@/phone/wechat'
import { drawPoster, heightAt, posterPictures, type DrawPoster } from './drawnPoster'
import { featurePoster } from './featurePoster'

export interface CardPoster extends TeacherCard {
  qrcodeUrl: string
  scene?: WechatScene
}

const ARIAL = 'Arial'
const LOGO = 23

/** The capsule with the school's logo and name. Its width depends on both. */
function drawSchool(pen: Pen, unit: number, name: string, logo?: HTMLImageElement) {
  // Keeps the logo's proportions at the fixed height: 100 x 50 becomes 46 x 23. Without a logo the
  // width is 0 and the name moves left.
  const logoWidth = logo ? Math.trunc((LOGO * logo.width) / logo.height) : 0
  const width = pen.widthOf(name, { size: 10 }) + 55 + logoWidth
  pen.fill('rgb(255 255 255 / 40%)', 60 * unit, 80 * unit, width, 35, 17.5)
  pen.picture(logo, 100 * unit, 95 * unit, logoWidth, LOGO)
  pen.write(name, logoWidth + 120 * unit, 135 * unit, { size: 12, colour: '#fff' })
}

/** A long address continues on a second line. */
const addressLines = (address = '') => [pieceOf(address, 0, 20), cutText(pieceOf(address, 20), 18)]

const draw: DrawPoster<CardPoster> = async (data, page) => {
  const { ground, code, logo, photo, phoneIcon, addressIcon } = await posterPictures(
    { ground: cdnUrl('/static/imgs/poster/card-poster.png'), code: data.qrcodeUrl },
    {
      logo: data.orgLogo,
      photo: data.teacherPhoto,
      phoneIcon: cdnUrl('/static/imgs/new-index/cardPhone.png'),
      addressIcon: cdnUrl('/static/imgs/new-index/cardAddress.png'),
    },
  )
  const width = Math.trunc(0.8 * page.width)
  const height = heightAt(width, ground)
  // On a page 375 wide the card is 300 wide and unit is 0.4, so left becomes 16.
  const unit = width / 750
  const middle = height / 2
  const left = 40 * unit
  const schoolName = pieceOf(data.orgName, 0, 12)

  return drawPoster({ width, height }, (pen) => {
    pen.picture(ground, 0, 0, width, height)
    // With neither a name nor a logo there would be an empty capsule, so it is left out.
    if (schoolName || logo) drawSchool(pen, unit, schoolName, logo)
    pen.round(photo, width - 255 * unit, middle - 10 * unit, 50)

    pen.write(cutText(data.orgSchoolName, 15), left, middle + 90 * unit, { size: 12, colour: '#999' })
    const name = pieceOf(data.teacherName, 0, 4)
    const bold = { size: 16, weight: 'bold', family: ARIAL, colour: '#333' } as const
    const plain = { size: 13, family: ARIAL, colour: '#999' }
    pen.write(name, left, middle + 165 * unit, bold)
    // Measured in the same bold style as the name is written in. With another style the position
    // would overlap the name or stand too far away.
    const titleLeft = left + pen.widthOf(name, bold) + 20 * unit
    pen.write(pieceOf(data.position, 0, 12), titleLeft, middle + 165 * unit, plain)

    const fact = { size: 12, family: ARIAL, colour: '#333' }
    // The first 20 characters go on one line and the rest, cut to 18, on the next. A short address
    // leaves the second line empty.
    const [street, rest] = addressLines(data.address)
    pen.picture(phoneIcon, left, middle + 235 * unit, 12, 12)
    pen.write(pieceOf(data.telphone, 0, 20), 100 * unit, middle + 265 * unit, fact)
    pen.picture(addressIcon, left, middle + 305 * unit, 12, 12)
    pen.write(street, 100 * unit, middle + 332 * unit, fact)
    pen.write(rest, 100 * unit, middle + 395 * unit, fact)

    // Measured from the bottom edge, like the code beside it, so both stay there whatever the
    // height of the background.
    pen.write('长按识别小程序码', left, height - 130 * unit, bold)
    pen.write('这是我的名片，请惠存', left, height - 60 * unit, { ...plain, colour: '#666' })
    pen.round(code, width - 205 * unit, height - 205 * unit, 65)
  })
}

/** A teacher's business card. */
export default featurePoster({
  draw,
  // The default keeps the word "undefined" out of the label when the name is missing.
  label: ({ teacherName = '' }) => `${teacherName}的名片`,
  isQuiet: true,
})
