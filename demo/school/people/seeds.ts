export type Sex = 'woman' | 'man'

export interface LearnerSeed {
  name: string
  nickName: string
  sex: Sex
  /** Only for accounts that people are told of; the others get one by their place. */
  telphone?: string
  /** Codes of the schools, where it is not the first alone. */
  orgs?: string[]
  /** Who has bought something before, or came by way of WeChat, is known there. */
  isKnownInWechat?: boolean
}

export interface TeacherSeed {
  name: string
  sex: Sex
  position: string
  labels: string[]
  /** A paragraph each. */
  intro: string[]
  /** Of the recorded introduction, in seconds; without it there is none. */
  voiceLength?: number
  /** Only for accounts that people are told of; the others get one by their place. */
  telphone?: string
}
