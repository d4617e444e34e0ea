import type { WechatScene } from '@/phone/wechat'

export type TemplateType =
  | 'copyWriting'
  | 'position'
  | 'templateOne'
  | 'templateTwo'
  | 'templateThree'
  | 'estimateOne'
  | 'estimateTwo'
  | 'estimateThree'
  | 'templateTable'
  | 'doubleTweleve'

export interface TemplateTab {
  title: string
  type: TemplateType
}

/** The data of a poster, as far as all templates share it. */
export interface PosterRecord {
  scene?: WechatScene
  qrcodeUrl?: string
  posterUrl?: string
  /** 1: there is no other background */
  size?: number
  nickName?: string
  photo?: string
  orgLogo?: string
  orgName?: string
  [field: string]: unknown
}

/** What a pop-up requests. */
export interface PosterRequest extends PosterRecord {
  /** the endpoint that chooses the background, and its query */
  url?: string
  data?: Record<string, unknown>
  jobId?: string
  dataList?: readonly unknown[]
}

export interface CanvasData extends PosterRecord {
  canvasWidth: number
  canvasHeight: number
}
