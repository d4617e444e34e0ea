/*
 * Draws a poster in two phases: it first gathers the sharer, the school and all pictures, then
 * paints them in one synchronous pass. The background's proportions set the height, and most
 * positions are given in a design of 556 by 989 that the grid converts to the canvas. Later
 * strokes cover earlier ones, so the background comes first and the white card comes before the
 * texts on it.
 */
import { drawPoster, heightAt, posterPictures, type DrawPoster } from '@/components/poster/drawnPoster'
import { STORAGEKEYS } from '@/kernel_module/common/baseInfo'
import { cdnUrl } from '@/kernel_module/common/config'
import { $store } from '@/kernel_module/store'
import { posterSharer } from '@/kernel_module/utils/share/sharer'
import { plainText } from '@/kernel_module/utils/util'
import { breakText } from '@/phone/drawnText'
import { designGrid, POSTER_FONT, type Pen } from '@/phone/pen'
import { getStored } from '@/phone/storage'
import type { WechatScene } from '@/phone/wechat'

export interface AnswerPoster {
  comment?: string
  /** only the first reply shows */
  commentVoList?: readonly { comment?: string }[]
  /** when it was shared */
  nowtime?: string
  qrcodeUrl: string
  scene?: WechatScene
}

type Grid = ReturnType<typeof designGrid>

const DARK = '#333'
const GREY = '#666'
const LIGHT_GREY = '#999'
const ANSWER_LINE = 20
const REPLY_LINE = 22

/**
 * The signed-in user's school wins. An empty `orgInfo` falls back to the stored values, and if
 * these are absent too, name and logo are undefined.
 */
function school() {
  const { orgInfo } = $store.user
  if (Object.keys(orgInfo).length) return { name: orgInfo.oname, logo: orgInfo.logo }
  // The school's name and logo from the home page.
  const { orgName, orgLogo } = getStored(STORAGEKEYS.orgNameAndLabel, {})
  return { name: orgName, logo: orgLogo }
}

/**
 * A line that already ends with the dots stays as it is, so it never ends with six.
 */
const goingOn = (line: string) => (line.endsWith('...') ? line : `${line}...`)

/** At most three lines. A third one always ends with "...". */
const answerLines = (text: string) =>
  breakText(text, ANSWER_LINE, 3).map((line, at) => (at < 2 ? line : goingOn(line)))

/** At most four lines. The last one always ends with "...", to make friends open the answer. */
const replyLines = (text: string) =>
  breakText(text, REPLY_LINE, 4).map((line, at, { length }) => (at < length - 1 ? line : goingOn(line)))

function writeAnswer(pen: Pen, { x, y }: Grid, { comment = '', commentVoList = [] }: AnswerPoster) {
  const style = { weight: 400, family: POSTER_FONT }
  answerLines(plainText(comment)).forEach((line, at) =>
    pen.write(line, x(40), y(405) + 24 * at, { ...style, size: x(24), colour: DARK }),
  )
  const reply = plainText(commentVoList[0]?.comment ?? '')
  // Without a reply, or with one that has no text left, the blue box isn't drawn either.
  if (!reply) return
  // The box moves down with the answer's length, by three lines at most. The lowest top is 445 +
  // 72 = 517, so the box ends at 687, still inside the card, which ends at 280 + 420 = 700.
  const top = 445 + 24 * Math.min(3, comment.length / ANSWER_LINE)
  pen.fill('#edf7ff', x(40), y(top), x(472), y(170))
  replyLines(reply).forEach((line, at) =>
    pen.write(line, x(40) + 10, y(top) + 20 * (at + 1), { ...style, size: x(20), colour: GREY }),
  )
}

/** Draws a question's answer and its first reply on a white card, with the learner who shares it. */
export const drawAnswerPoster: DrawPoster<AnswerPoster> = async (data, page) => {
  const { name: sharer, photo } = posterSharer()
  const { name, logo: logoUrl } = school()
  const { ground, code, face, logo } = await posterPictures(
    { ground: cdnUrl('/static/imgs/learn/share_pop_background.png'), code: data.qrcodeUrl },
    { face: photo || cdnUrl('/static/imgs/defaultStudentPhoto.png'), logo: name ? logoUrl : undefined },
  )
  // A page 375 wide gives a poster 300 wide.
  const width = Math.trunc(0.8 * page.width)
  const height = heightAt(width, ground)
  const grid = designGrid({ width, height }, 556, 989)
  const { x, y } = grid

  return drawPoster({ width, height }, (pen) => {
    const letters = (size: number, colour: string) =>
      ({ size: x(size), colour, weight: 400, family: POSTER_FONT }) as const

    pen.picture(ground, 0, 0, width, height)
    // Aligns the name to the right edge: with a width of 300 and a name 60 wide, it starts at 223.
    // The logo then starts at 186 and is 32 wide, which leaves a gap of 5 before the name.
    const nameLeft = width - pen.widthOf(name ?? '', { size: 10 }) - 17
    pen.write(name, nameLeft, 18 + y(32), letters(18, '#fff'))
    pen.picture(logo, nameLeft - 37, 18, 32, 32)

    pen.fill('#fff', x(20), y(280), x(512), y(420))
    // The diameter uses the vertical scale alone, so the face stays a circle even if the two
    // scales differ.
    pen.round(face, x(20), y(134), 2 * y(55))
    pen.write(`${sharer ?? ''}向您推荐`, x(150), y(180), letters(28, '#fff'))
    pen.write(data.nowtime, x(150), y(220), letters(20, '#fff'))

    pen.write('学习答疑', x(40), y(330), letters(28, DARK))
    pen.write('专业老师全程答疑，及时扫除学习疑惑', x(160), y(330), letters(18, LIGHT_GREY))
    pen.fill('#00b7ee', x(40), y(355), x(56), y(5))
    writeAnswer(pen, grid, data)

    const caption = { ...letters(18, '#fff'), align: 'center' } as const
    pen.write('识别小程序获取最新动态', width / 2, y(930), caption)
    // Starting one radius left of the middle centres the code. It spans 750 to 890 in the design,
    // between the card's end at 700 and the caption at 930.
    pen.round(code, width / 2 - y(70), y(750), 2 * y(70))
  })
}
