/*
 * Draws a learner's check-in certificate on a sheet and returns the finished picture as text. It
 * loads all pictures first, because the drawing function can't wait for them. Two converters then
 * turn design units into positions on the sheet, and the layers go down from the background to the
 * texts and numbers.
 */
import { posterPictures } from '@/components/poster/drawnPoster'
import type { CertificateRecord } from '@/kernel_module/api/paths'
import { cdnUrl } from '@/kernel_module/common/config'
import { formatBy } from '@/kernel_module/utils/util'
import { drawPicture, type Sheet } from '@/phone/canvas'
import { designGrid, type Lettering } from '@/phone/pen'

const FAMILY = "'PingFang SC'"
const INK = '#945F24'
const PALE = '#C0986B'

const own = (name: string) => cdnUrl(`/static/imgs/certificate/${name}.png`)

/** Draws the certificate in the size of the sheet. Its design has 750 by 1334 units. */
export async function drawCertificate(
  { stuName, photo, endTime, dayNum, likeNum }: CertificateRecord,
  qrcodeUrl: string | undefined,
  sheet: Sheet,
): Promise<string> {
  const pictures = await posterPictures(
    { ground: own('certificate-bg'), code: qrcodeUrl },
    { days: own('days-logo'), likes: own('like-logo'), photo },
  )
  const { x, y } = designGrid(sheet, 750, 1334)
  return drawPicture(sheet, (pen) => {
    // The base is a height in design units. The style comes last, so a call can replace the weight
    // and the centring.
    const write = (
      text: string | number,
      left: number,
      base: number,
      size: number,
      style: Partial<Lettering>,
    ) =>
      pen.write(text, x(left), y(base), {
        size: y(size),
        family: FAMILY,
        weight: 500,
        align: 'center',
        ...style,
      })
    // Left and top are the corner of the picture, not its centre. Both directions use the height's
    // scale, so it stays a circle on any sheet. The photo's 341 plus its radius of 34 gives 375,
    // the middle of the 750 units, and so does the code's 315 plus 60.
    const round = (image: typeof pictures.photo, left: number, top: number, radius: number) =>
      pen.round(image, x(left), y(top), y(radius) * 2)

    pen.fill('#fff', 0, 0, sheet.width, sheet.height)
    pen.picture(pictures.ground, 0, 0, sheet.width, sheet.height)
    // A thin line from 180 to 570, centred under the name.
    pen.fill('#E6C571', x(180), y(525), x(390), y(6))
    if (stuName) write(stuName, 375, 501, 36, { colour: '#333333', weight: 'bold' })
    write('答题模式', 375, 584, 32, { colour: INK })
    write('好好打卡，天天进步', 375, 640, 24, { colour: PALE })
    write('未来的你会感谢现在坚持不懈的自己', 375, 680, 24, { colour: PALE })
    if (endTime) {
      // Sizes depend on the height, so on a tall phone the date would otherwise run over the edge.
      const within = x(200)
      // Starts at 500 and may take 200 units, so it ends at 700 at the latest, 50 before the edge.
      write(formatBy(endTime, 'YYYY年M月D日'), 500, 991, 24, {
        colour: INK,
        weight: 'bold',
        align: 'left',
        within,
      })
    }
    write('长按识别小程序 查看课程', 375, 1220, 24, { colour: PALE, weight: 'bold' })
    round(pictures.photo, 341, 379, 34)
    round(pictures.code, 315, 1057, 60)
    pen.picture(pictures.days, x(177), y(707), x(120), y(125))
    // Centred under its icon, which starts at 177 and is 120 wide: 177 + 60 = 237. The likes
    // follow the same sum with 453 + 60 = 513. A missing number shows as 0.
    write(dayNum ?? 0, 237, 857, 28, { colour: INK, weight: 'bold' })
    write('打卡天数', 237, 891, 24, { colour: INK })
    pen.picture(pictures.likes, x(453), y(707), x(120), y(125))
    write(likeNum ?? 0, 513, 857, 28, { colour: INK, weight: 'bold' })
    write('收获点赞', 513, 895, 24, { colour: INK })
  })
}
