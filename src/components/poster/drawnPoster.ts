import { userPicture } from '@/kernel_module/utils/trustedSites'
import { drawPicture, loadImage, loadImages, type Pictures, type Sheet } from '@/phone/canvas'
import type { Pen } from '@/phone/pen'
import type { WechatScene } from '@/phone/wechat'

/** The page below a poster, in px. `header` is the height of its header. */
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

/** The poster has no background picture or no code. Retrying wouldn't help. */
export class NoPoster extends Error {}

interface Needed {
  /** determines the poster's size */
  ground: string | undefined
  code: string | undefined
}

/**
 * Loads all pictures of a poster. Without the background or the code, it fails; others that fail to load are left out.
 */
export async function posterPictures<Name extends string = never>(
  needed: Needed,
  others = {} as Record<Name, string | undefined> & { photo?: string },
): Promise<Record<keyof Needed, HTMLImageElement> & Pictures<Name>> {
  if (!needed.code) throw new NoPoster('The poster has no code.')
  if (!needed.ground) throw new NoPoster('The poster has no size.')
  const [ground, code, pictures] = await Promise.all([
    loadImage(needed.ground),
    loadImage(needed.code),
    // The photo is always a user's.
    loadImages<Name>({ ...others, photo: userPicture(others.photo, 300) }),
  ])
  return { ...pictures, ground, code }
}

/** The data of most posters: a cover, the sharer and the code. */
export interface CoverPoster {
  coverImgUrl?: string
  name?: string
  photo?: string
  qrcodeUrl: string
  scene?: WechatScene
}

export const coverPictures = ({ coverImgUrl, qrcodeUrl, photo }: CoverPoster) =>
  posterPictures({ ground: coverImgUrl, code: qrcodeUrl }, { photo })

/** Height of a picture at this width, in whole pixels. */
export const heightAt = (width: number, image: HTMLImageElement) =>
  Math.trunc(width / (image.width / image.height))

export async function drawPoster(sheet: Sheet, draw: (pen: Pen) => void): Promise<DrawnPoster> {
  const { width, height } = sheet
  return { path: await drawPicture(sheet, draw), width, height }
}
