/*
 * Draws the poster of a post and wraps it as a component with `featurePoster`. The cover's height
 * comes from the loaded picture; the rest is placed below it from one of two tables of positions,
 * chosen by the page's height.
 */
import { today } from '@/kernel_module/utils/util'
import { breakText, cutText } from '@/phone/drawnText'
import { coverPictures, drawPoster, heightAt, type DrawPoster } from './drawnPoster'
import { featurePoster } from './featurePoster'
import type { FriendPoster } from './friendPoster'

const SMALL_PAGE = 700

/** Positions below the cover. A short page has less room there. */
const LARGE = { title: 20, lines: [104, 142], rule: 182, code: 204, codeSize: 100, hints: [237, 269] }
/**
 * On a page 667 high, the strip below the cover has 233 px. The code ends at (159 + 80) * 0.8 =
 * 191 here, but would end at (204 + 100) * 0.8 = 243 with `LARGE`.
 */
const SMALL = { title: 18, lines: [92, 122], rule: 142, code: 159, codeSize: 80, hints: [192, 224] }

const draw: DrawPoster<FriendPoster> = async (data, page) => {
  const { ground, code, photo } = await coverPictures(data)
  const width = Math.trunc(0.8 * page.width)
  const cover = heightAt(width, ground)
  // About 0.8 on every usual page, since `width` is itself 0.8 of the page; rounding removes what
  // `Math.trunc` cut off.
  const unit = Math.round((width / page.width) * 100) / 100
  const rows = page.height < SMALL_PAGE ? SMALL : LARGE
  const at = (units: number) => cover + units * unit
  const grey = { colour: '#ccc' }

  return drawPoster({ width, height: cover + Math.trunc(0.35 * page.height) }, (pen) => {
    pen.picture(ground, 0, 0, width, cover)
    pen.round(photo, 30 * unit, at(10), 44 * unit)
    pen.write(cutText(data.name, 8), 79 * unit, at(32), { size: 12 * unit })
    const told = `${today('.')}${data.posterTitle ?? ''}`
    pen.write(told, 79 * unit, at(54), { ...grey, size: 12 * unit })

    // `rows.lines` has two positions, so a third line would be drawn at NaN.
    breakText(data.posterName, 15, 2).forEach((line, row) =>
      pen.write(line, 30 * unit, at(rows.lines[row]), { size: rows.title * unit }),
    )
    pen.fill('#ccc', 30 * unit, at(rows.rule), width - 60 * unit, 2 * unit)

    pen.round(code, 30 * unit, at(rows.code), rows.codeSize * unit)
    const hint = { ...grey, size: 14 * unit }
    const hintLeft = (30 + rows.codeSize + 20) * unit
    pen.write('长按小程序二维码', hintLeft, at(rows.hints[0]), hint)
    pen.write('进入我的小程序看更多动态', hintLeft, at(rows.hints[1]), hint)
  })
}

/** A post of the school, shared by the learner. */
export default featurePoster({ draw, label: ({ posterName = '动态' }) => posterName })
