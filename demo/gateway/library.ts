/** The school's document library: search, preview and download. */
import { type Call, gateway, paged, raw } from '../lib/gateway'
import { id } from '../school/ids'
import { picture } from '../static/pictures'
import { DOCUMENT_GROUPS, documentsOf, type LibraryDocument, subjectsOf } from './reading/documents'

/**
 * The keys are the values of orderByType. b comes before a in the comparisons, so the newest, most
 * viewed or best rated comes first.
 */
const sortedBy: Record<string, (a: LibraryDocument, b: LibraryDocument) => number> = {
  1: (a, b) => b.createTime.localeCompare(a.createTime),
  2: (a, b) => b.watchNum - a.watchNum,
  3: (a, b) => b.score - a.score,
}

/**
 * Ids follow the position in DOCUMENT_GROUPS, so reordering that list changes them.
 */
const groups = DOCUMENT_GROUPS.map((groupName, at) => ({
  id: id('documentGroup', at + 1),
  groupName,
  iconUrl: picture('tile', groupName),
}))

/** Without a group, all documents. */
const inGroup = ({ org, query }: Call) => {
  // An id that matches no group leaves the name undefined, and then no document fits.
  const name = groups.find((group) => group.id === query.groupId)?.groupName
  return documentsOf(org).filter(({ group }) => !query.groupId || group === name)
}

/** Shared links can lead to another school's documents. */
const documentAsked = ({ school, params, fail }: Call): LibraryDocument =>
  school.orgs.flatMap(documentsOf).find((document) => document.id === params.id) ?? fail(0, '资料已下架')

export default gateway({
  getJobStoreGroupList: () => groups,
  // Lists only the subjects that occur in the chosen group.
  getJobStoreSubject: (call) => subjectsOf(inGroup(call)),
  getJobStore: (call) => {
    const { title = '', subjectId, orderByType } = call.query
    // Looks through the whole library, not just the group, so a subject must have the same id in
    // both lists. An unknown id finds no documents, while a missing one doesn't filter.
    const subject = subjectsOf(documentsOf(call.org)).find((one) => one.id === subjectId)?.title
    const found = inGroup(call).filter(
      (document) => document.title.includes(title) && (!subjectId || document.subject === subject),
    )
    // sort works in place, but on the new array from filter, so the library's own order stays as
    // it is. An unknown orderByType keeps that order.
    return paged(orderByType in sortedBy ? found.sort(sortedBy[orderByType]) : found, call.query)
  },

  getJobStoreRecord: (call) => {
    const document = documentAsked(call)
    // Opening a record counts as a view, which feeds sort order 2. Fetching the text below doesn't
    // count.
    document.watchNum += 1
    // A document with 0 pages gets neither banners nor previews. With 3 pages, the previews are
    // numbered 1 to 3.
    const { id, title, cover, group, subject, pages, files } = document
    return {
      id,
      title,
      cover,
      tags: [group, subject].map((tagName) => ({ id: tagName, tagName })),
      banners: pages ? [title, group].map((name) => ({ bannerUrl: picture('scenery', name) })) : [],
      contentUrl: `/cdn/data/document/${id}.o`,
      previews: Array.from({ length: pages }, (_, at) => ({
        previewUrl: picture('slide', group, String(at + 1)),
      })),
      // With the host, because users copy these links and open them elsewhere.
      files: files.map((file) => ({ ...file, fileUrl: `http://${call.headers.host}${file.fileUrl}` })),
    }
  },
  '/cdn/data/document/:name': (call) => {
    // Turns the file name back into an id and passes it as params, so that documentAsked can be
    // reused.
    const params = { id: call.params.name.replace('.o', '') }
    const { text } = documentAsked({ ...call, params })
    return raw(text.map((paragraph) => `<p>${paragraph}</p>`).join(''), 'text/html; charset=utf-8')
  },
  'getJobStoreDownload/:id/:file': (call) => {
    // Counts per document, whichever file was asked for.
    documentAsked(call).downloadNum += 1
    return null
  },
})
