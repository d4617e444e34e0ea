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

/** What a poster is drawn from, as far as all templates know it. */
export interface PosterRecord {
  scene?: WechatScene
  qrcodeUrl?: string
  posterUrl?: string
  /** 1: the gateway has no other ground */
  size?: number
  nickName?: string
  photo?: string
  orgLogo?: string
  orgName?: string
  [field: string]: unknown
}

/** What a pop-up asks for. */
export interface PosterRequest extends PosterRecord {
  /** path of the gateway that chooses the ground, and its query */
  url?: string
  data?: Record<string, unknown>
  jobId?: string
  dataList?: readonly unknown[]
}

export interface CanvasData extends PosterRecord {
  canvasWidth: number
  canvasHeight: number
}
