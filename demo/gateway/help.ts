/** The help centre, with questions for learners and for staff. */
import type { HelpEntry, HelpQuestion } from '../../src/kernel_module/api/paths'
import { gateway, paged } from '../lib/gateway'
import { id } from '../school/ids'
import type { HelpSeed, HelpTopic } from './help/seeds'
import { alsoUnder, forLearners, forStaff } from './help/topics'

interface Article extends HelpQuestion {
  content: string
  /**
   * The article's own category comes first, followed by a second one if `alsoUnder` names it.
   */
  typeIds: string[]
}

/**
 * The leading comma skips the title. Without steps the list is an empty string, so the answer
 * stands alone with no empty list after it.
 */
const answerOf = ([, answer, ...steps]: HelpSeed) => {
  const list = steps.map((step) => `<li>${step}</li>`).join('')
  return `<p>${answer}</p>${list && `<ol>${list}</ol>`}`
}

/**
 * Ids come from positions: questions are numbered from 1 across all topics of an audience.
 * Inserting a topic or question therefore shifts the ids of those behind it, and saved links then
 * lead elsewhere.
 */
function makeHelp(audience: string, topics: HelpTopic[]) {
  const categories = topics.map(({ title }, at) => ({ id: id(`helpTopic${audience}`, at + 1), title }))
  const categoryId = (name: string) => categories.find(({ title }) => title === name)?.id
  // `alsoUnder` is looked up by the exact question title, so rewording a question there or here
  // loses its second category. Undefined categories are filtered out.
  const articles = topics
    .flatMap(({ title, questions }) => questions.map((seed) => ({ seed, title })))
    .map(({ seed, title }, at): Article => ({
      id: id(`help${audience}`, at + 1),
      title: seed[0],
      content: answerOf(seed),
      typeIds: [categoryId(title), categoryId(alsoUnder[seed[0]])].filter((one) => one !== undefined),
    }))
  return { categories, articles }
}

const help = { student: makeHelp('student', forLearners), teacher: makeHelp('teacher', forStaff) }
/**
 * A missing or unknown type falls back to the learners' help.
 */
const helpFor = (belongType: string) => help[belongType as keyof typeof help] ?? help.student
const all = [...help.student.articles, ...help.teacher.articles]

const entryIn = (category: string, { id: helpQuestionId, title }: Article): HelpEntry => ({
  helpQuestionId,
  helpQuestionClassificationId: category,
  title,
})

export default gateway({
  getHelpQuestionClassificationList: ({ query }) => helpFor(query.belongType).categories,
  getHelpQuestionRelationPagea: ({ query }) => {
    // Searches the articles of both audiences, because a category id is made with its audience and
    // the request needs no type.
    const category = query.helpQuestionClassificationId
    const found = all.filter(({ typeIds }) => typeIds.includes(category))
    return paged(
      found.map((article) => entryIn(category, article)),
      query,
    )
  },
  getHelpQuestionPageByTitle: ({ query }) => {
    const found = helpFor(query.belongType).articles.filter(({ title }) => title.includes(query.title ?? ''))
    return paged(
      found.map(({ id, title, typeIds }) => ({ id, title, typeIds })),
      query,
    )
  },
  'getHelpQuestionVo/:id': ({ params, fail }) =>
    all.find((article) => article.id === params.id) ?? fail(0, '这个问题已下架'),
  getRelatedList: ({ json }) => {
    const { typeIds = [], id: asked } = json<{ typeIds?: string[]; id: string }>()
    const at = all.findIndex(({ id }) => id === asked)
    // Starts behind the asked article and wraps around, leaving it out: with six articles and the
    // asked one at 4, the order is 5, 0, 1, 2, 3. An unknown id gives -1, and Math.max then makes
    // the second part empty; slice(0, -1) would repeat nearly the whole list.
    return [...all.slice(at + 1), ...all.slice(0, Math.max(0, at))]
      .flatMap((article) => {
        // Lists the article under the first category it shares with the request and drops it if
        // there is none. The limit of five applies after this.
        const category = article.typeIds.find((one) => typeIds.includes(one))
        return category ? entryIn(category, article) : []
      })
      .slice(0, 5)
  },
})
