/*
 * Draws an article's poster, scaled to the page it is shown on. The pictures load first, because
 * the poster's height depends on the background. `rowsOf` then places the text lines, and the
 * drawing callback paints the background, the head, the article's texts and finally the code.
 * Later strokes cover earlier ones, so the background must stay first.
 */
import { drawPoster, heightAt, posterPictures, type DrawPoster } from '@/components/poster/drawnPoster'
import { featurePoster } from '@/components/poster/featurePoster'
import { cdnUrl } from '@/kernel_module/common/config'
import { formatDayTime } from '@/kernel_module/utils/util'
import { breakText, cutText } from '@/phone/drawnText'
import type { Pen } from '@/phone/pen'
import type { WechatScene } from '@/phone/wechat'

export interface ArticlePoster {
  /** the learner who recommends the article */
  name?: string
  photo?: string
  orgLogo?: string
  orgShortName?: string
  /** the article: its first two tags in one line, its title and its abstract */
  tagsTab?: string
  posterName?: string
  abstractInfo?: string
  qrcodeUrl: string
  scene?: WechatScene
}

const { trunc } = Math
const SMALL_PAGE = 700
const TITLE_LINE = 14
const ABSTRACT_LINE = 21

/** Positions of the title's and the abstract's lines on a poster of this size. */
function rowsOf(width: number, height: number, title: string, isSmall: boolean) {
  // A page 320 wide gives a poster of 256 and size 12; a page of 375 gives 300 and size 13.
  const size = width <= 256 ? 12 : 13
  // A title of 14 or more characters moves the abstract down to make room: at height 600 it starts
  // at 288 instead of 266.
  const abstract = trunc(height / (title.length < TITLE_LINE ? 2.25 : 2.08))
  return {
    title: trunc(height / 2.04) + (isSmall ? 12 : 0),
    titleStep: isSmall ? 24 : 28,
    abstract: abstract + (isSmall ? size : 0),
    abstractStep: size + (isSmall ? 3 : 4),
    abstractSize: size,
  }
}

const draw: DrawPoster<ArticlePoster> = async (data, page) => {
  const { ground, code, photo, logo } = await posterPictures(
    { ground: cdnUrl('/static/imgs/poster/recruitPoster-bg.jpg'), code: data.qrcodeUrl },
    { photo: data.photo, logo: data.orgLogo },
  )
  const width = trunc(0.8 * page.width)
  const height = heightAt(width, ground)
  // The scale for sizes and some positions, rounded to two decimals: 300 / 375 gives 0.8.
  const a = Math.round((width / page.width) * 100) / 100
  const margin = (page.width - width) / 3
  const left = trunc(margin + 8)
  const { posterName = '', orgShortName = '' } = data
  // Smallness is judged by the page's height, not the poster's.
  const rows = rowsOf(width, height, posterName, page.height < SMALL_PAGE)

  function drawHead(pen: Pen) {
    const school = trunc(width - pen.widthOf(orgShortName, { size: 10 }) - 30 * a)
    pen.write(cutText(orgShortName, 8), school, trunc(0.045 * height), { size: 14 * a, colour: '#fff' })
    // Keeps the logo's proportions: 200 by 100 gives a height of 17 for a width of 35, before
    // scaling. Without a logo it is 0, which also avoids reading its size.
    const logoHeight = logo ? trunc((35 * logo.height) / logo.width) : 0
    pen.picture(logo, school - 35, trunc(0.017 * height), 35 * a, logoHeight * a)

    pen.round(photo, trunc(0.8 * margin) * a, trunc(height / 5.8) * a, 55 * a, '#fff')
    const nameLeft = (trunc(1.5 * margin) + 55) * a
    const nameBase = trunc(height / 4.6)
    const white = { colour: '#fff' }
    pen.write(`${cutText(data.name, 8)}向您推荐`, nameLeft, nameBase * a, { ...white, size: 16 * a })
    pen.write(formatDayTime(new Date(), '/'), nameLeft, (nameBase + 20) * a, { ...white, size: 10 * a })
  }

  return drawPoster({ width, height }, (pen) => {
    pen.picture(ground, 0, 0, width, height)
    drawHead(pen)

    pen.write(data.tagsTab, left, trunc(height / 3.2), { size: 16 * a, colour: '#333' })
    // The accent bar belongs to the tags, so it is left out without them.
    if (data.tagsTab) pen.fill('#00b7ee', left - 2.5, trunc(height / 2.9) - 2.5, 40, 5, 2.5)

    // Title rows are multiplied by the scale here, while the abstract's rows below are used as
    // they are. Changing `rowsOf` therefore moves the two by different amounts.
    breakText(posterName, TITLE_LINE, 2).forEach((line, at) =>
      pen.write(line, left, (rows.title + at * rows.titleStep) * a, { size: 18 * a, colour: '#333' }),
    )
    breakText(data.abstractInfo, ABSTRACT_LINE, 5).forEach((line, at) =>
      pen.write(line, left, rows.abstract + at * rows.abstractStep, {
        size: rows.abstractSize * a,
        colour: '#666',
      }),
    )

    pen.round(code, trunc(0.36 * width), trunc(height / 1.4), 110 * a, '#fff')
    pen.write('识别小程序获取最新动态', trunc(width / 2), trunc(height / 1.05), {
      size: 14 * a,
      colour: '#fff',
      align: 'center',
    })
  })
}

/** The poster of a careers article. It stays open after sharing. */
export default featurePoster({ draw, label: ({ posterName = '文章' }) => posterName, staysOpen: true })
