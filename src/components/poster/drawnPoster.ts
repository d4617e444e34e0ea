import { drawPicture, loadImage, loadImages, type Pictures, type Sheet } from '@/phone/canvas'
import type { Pen } from '@/phone/pen'
import type { WechatScene } from '@/phone/wechat'

/** The page that a poster lies over, in pixels; `header` is what its own header takes of the height. */
export interface PageBox {
  width: number
  height: number
  header: number
}

/** A finished poster: its file, and its size on the page. */
export interface DrawnPoster {
  path: string
  width: number
  height: number
}

export type DrawPoster<Data> = (data: Data, page: PageBox) => Promise<DrawnPoster>

/** Nobody has a picture to give the poster its size, or a code to put on it: another try would change nothing. */
export class NoPoster extends Error {}

interface Needed {
  /** gives the poster its size */
  ground: string | undefined
  code: string | undefined
}

/** All pictures of a poster. Without its ground or its code there is none; others that don't come are left out. */
export async function posterPictures<Name extends string = never>(
  needed: Needed,
  others = {} as Record<Name, string | undefined>,
): Promise<Record<keyof Needed, HTMLImageElement> & Pictures<Name>> {
  if (!needed.code) throw new NoPoster('The poster has no code.')
  if (!needed.ground) throw new NoPoster('The poster has no size.')
  const [ground, code, pictures] = await Promise.all([
    loadImage(needed.ground),
    loadImage(needed.code),
    loadImages(others),
  ])
  return { ...pictures, ground, code }
}

/** What most posters show: a cover, who shares it, and the code. */
export interface CoverPoster {
  coverImgUrl?: string
  name?: string
  photo?: string
  qrcodeUrl: string
  scene?: WechatScene
}

export const coverPictures = ({ coverImgUrl, qrcodeUrl, photo }: CoverPoster) =>
  posterPictures({ ground: coverImgUrl, code: qrcodeUrl }, { photo })

/** How high a picture is in so much width, in whole pixels. */
export const heightAt = (width: number, image: HTMLImageElement) =>
  Math.trunc(width / (image.width / image.height))

export async function drawPoster(sheet: Sheet, draw: (pen: Pen) => void): Promise<DrawnPoster> {
  const { width, height } = sheet
  return { path: await drawPicture(sheet, draw), width, height }
}
