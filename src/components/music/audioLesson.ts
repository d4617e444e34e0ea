export interface AudioItem {
  id: string
  /** address of its file */
  audio: string
  name: string
  /** what the phone's lock screen calls it */
  knowName?: string
  chapterName?: string
  type?: string | number
}

/** What can be heard of a class, in the order in which it plays. */
export interface AudioLesson {
  className?: string
  name?: string
  cover?: string
  /** where the first item begins */
  trialSeconds?: number
  list?: AudioItem[]
}
