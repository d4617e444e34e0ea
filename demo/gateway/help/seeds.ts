/** A question, its answer, and the steps that lead there. */
export type HelpSeed = [title: string, answer: string, ...steps: string[]]

export interface HelpTopic {
  title: string
  questions: HelpSeed[]
}
