export type Sex = 'woman' | 'man'

export interface LearnerSeed {
  name: string
  nickName: string
  sex: Sex
  /** Only for documented accounts. Others get a number from their position in the list. */
  telphone?: string
  /** Codes of the schools, by default only the first. */
  orgs?: string[]
  /** WeChat has identified this user before. */
  isKnownInWechat?: boolean
}

export interface TeacherSeed {
  name: string
  sex: Sex
  position: string
  labels: string[]
  /** One string per paragraph. */
  intro: string[]
  /** Length of the recorded introduction in seconds. Without it, there is no recording. */
  voiceLength?: number
  /** Only for documented accounts. Others get a number from their position in the list. */
  telphone?: string
}
