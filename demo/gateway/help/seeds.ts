/** A question, its answer and step-by-step instructions. */
export type HelpSeed = [title: string, answer: string, ...steps: string[]]

export interface HelpTopic {
  title: string
  questions: HelpSeed[]
}
