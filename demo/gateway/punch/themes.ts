import { hash } from '../../lib/hash'
import { kept } from '../../lib/state'
import { id } from '../../school/ids'
import type { Org } from '../../school/orgs'
import { day } from '../../school/time'
import { picture } from '../../static/pictures'
import { campaigns, type ThemeSeed } from './seeds'

/** A theme's task for one day. */
export interface Task {
  id: string
  theme: Theme
  day: string
  name: string
  /** HTML */
  content: string
}

/** A series of small daily tasks. */
export interface Theme {
  id: string
  name: string
  cover: string
  /** The category in the app's side lists: the position of the field of study, then the level's. */
  subjectType: string
  /** The field of study of its questions. */
  board: string
  days: number
  learners: number
  startDay: string
  endDay: string
  tasks: Task[]
}

/** Texts of varying length. One contains a script, which the app must not run. */
function contentFor(at: number, explained: readonly string[]): string {
  const count = 1 + (at % explained.length)
  const paragraphs = explained.slice(0, count).map((text) => `<p>${text}</p>`)
  const pasted =
    at % 5 === 2 ? '<script>document.title = "打卡"</script><img src="data:," onerror="alert(1)">' : ''
  return paragraphs.join('') + pasted
}

/** Schools without themes of their own use the first school's. */
const campaignOf = ({ ocode }: Org) => campaigns[ocode] ?? campaigns.zhixing

function makeTheme(org: Org, seed: ThemeSeed, count: number): Theme {
  const { from, hasRest, ...fields } = seed
  const { board, topics, explained } = campaignOf(org)
  const theme: Theme = {
    ...fields,
    board,
    id: id(`theme${org.ocode}`, count + 1),
    cover: picture('cover', '每日打卡', seed.name),
    startDay: day(from),
    endDay: day(from + seed.days - 1),
    tasks: [],
  }
  theme.tasks = Array.from({ length: seed.days }, (_, at) => at)
    .filter((at) => !hasRest || at % 7 !== 6)
    .map((at) => {
      const name = topics[(at + hash(seed.name, topics.length)) % topics.length]
      return {
        id: id(`task${theme.id}`, at + 1),
        theme,
        day: day(from + at),
        name,
        content: contentFor(at, explained),
      }
    })
  return theme
}

export const themesOf = kept((org: Org): Theme[] => {
  const { underWay, over } = campaignOf(org)
  return [...underWay, ...over].map((seed, at) => makeTheme(org, seed, at))
})

export const taskOf = (org: Org, taskId: string) =>
  themesOf(org)
    .flatMap(({ tasks }) => tasks)
    .find(({ id }) => id === taskId)
