// The app opens a page of this site with "#/route?fields". The site runs in a sandboxed frame without an origin.
const [route, query = ''] = location.hash.slice(2).split('?')
const fields = Object.fromEntries(new URLSearchParams(query))
const page = document.querySelector('#page')

/** Sends a request to the demo backend as the learner. */
async function call(path, options = {}) {
  // `headers` comes after the spread, as `options.headers` would otherwise replace the whole
  // object and drop the token.
  const answer = await fetch(path, {
    ...options,
    headers: { Authorization: `Bearer ${fields.token}`, ...options.headers },
  })
  // Success is judged by `code` in the body, which may be 1 or '1'. For any other code, `msg`
  // becomes the error text that tell() shows.
  const { code, data, msg } = await answer.json()
  if (Number(code) !== 1) throw new Error(msg)
  return data
}

const send = (path, record) =>
  call(path, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify(record),
  })

/**
 * Replaces the page's content with a fresh copy of a template. The returned element is the one to
 * fill in and attach listeners to.
 */
function show(name) {
  page.replaceChildren(document.querySelector(`#${name}`).content.cloneNode(true))
  return page.firstElementChild
}

/**
 * Removes the previous message first, so repeated failures don't pile up. The text goes into the
 * page's first element, and without one nothing is shown.
 */
function tell(error) {
  page.querySelector('.error')?.remove()
  const text = Object.assign(document.createElement('p'), { className: 'error', textContent: error.message })
  page.firstElementChild?.append(text)
}

function thank(text) {
  show('thanks').querySelector('p').textContent = text
}

/** Prevents sending twice. After an error, the text stays in the form. */
function onSubmit(form, submit) {
  const button = form.querySelector('button')
  form.addEventListener('submit', async (event) => {
    event.preventDefault()
    button.disabled = true
    try {
      await submit(new FormData(form))
    } catch (error) {
      tell(error)
    }
    // Also runs after an error, so the learner can try again. After a success, thank() has already
    // replaced the form.
    button.disabled = false
  })
}

/**
 * Sets no content type, because the browser must add the multipart boundary itself.
 */
async function upload(file) {
  const body = new FormData()
  body.append('file', file)
  return (await call('/oss/oss/wxUpload', { method: 'POST', body })).url
}

const picture = (src) => Object.assign(new Image(), { src, alt: '' })

async function offerSubjects(select) {
  const groups = (await call('/h5/api/categories')).filter(({ subjects }) => subjects?.length)
  for (const { name, subjects } of groups) {
    const group = Object.assign(document.createElement('optgroup'), { label: name })
    group.append(...subjects.map(({ id, subjectName }) => new Option(subjectName, id)))
    select.append(group)
  }
  // The preselected subject is `subjectId` if given, else the first subject of the category `sid`.
  const [first] = groups.find(({ id }) => id === fields.sid)?.subjects ?? []
  select.value = fields.subjectId || first?.id
  // A value that matches no option leaves the select empty, so the first option is taken.
  if (!select.value) select.selectedIndex = 0
}

/** A new question. If it's about a lesson's video, the app adds `relationName` and `screenPhoto`. */
async function ask() {
  const form = show('ask')
  const { relationName, description, screenPhoto } = fields
  if (relationName) {
    const lesson = form.querySelector('.lesson')
    lesson.hidden = false
    lesson.textContent = [relationName, description].filter(Boolean).join('\n')
  }
  const pictures = form.querySelector('.pictures')
  // The app's screenshot comes first, then the chosen files. Each call rebuilds the whole row.
  const showPictures = (files) =>
    pictures.replaceChildren(...[screenPhoto, ...files.map(URL.createObjectURL)].filter(Boolean).map(picture))
  showPictures([])
  form.photos.addEventListener('change', () => showPictures([...form.photos.files]))

  onSubmit(form, async (sent) => {
    // A file input left empty still yields one entry, a file of size 0, which must not be
    // uploaded.
    const files = sent.getAll('photos').filter(({ size }) => size)
    // Uploads run in parallel but keep their order. If one fails, the question isn't sent and the
    // form stays.
    const photos = [screenPhoto, ...(await Promise.all(files.map(upload)))].filter(Boolean)
    await send('/h5/api/questions', {
      text: sent.get('text'),
      subjectId: sent.get('subjectId'),
      about: relationName,
      photos,
    })
    thank('老师通常很快就会回答，在“我的提问”里能看到。')
  })
  // Loaded last, so the form is already visible and a failure can be shown on it.
  await offerSubjects(form.subjectId)
}

function askMore() {
  const form = show('more')
  onSubmit(form, async (sent) => {
    await send(`/h5/api/questions/${fields.id}`, { text: sent.get('text') })
    thank('追问已经加到你的问题里，老师会接着回答。')
  })
}

/**
 * Strings, because `fields` comes from the query and is compared with ===.
 */
const READ = '3'
const CHANGE = '2'

async function interview() {
  const path = `/h5/api/interviews/${fields.id}`
  // Loaded before a template is shown, so after a failure here the page may have no element yet.
  const { title, answer } = await call(path)
  const box = show(fields.type === READ ? 'answer' : 'interview')
  box.querySelector('h1').textContent = title
  if (fields.type === READ) {
    box.querySelector('.text').textContent = answer?.text ?? '还没有回答'
    box.querySelector('.review').textContent = answer?.review ?? '老师还没有点评，请稍后再来看看。'
    return
  }
  if (fields.type === CHANGE) box.text.value = answer?.text ?? ''
  onSubmit(box, async (sent) => {
    await send(path, { text: sent.get('text') })
    thank('老师点评后，在“我的回答”里能看到。')
  })
}

const pages = {
  'pagesLearn/pages/answer/submit/question': ask,
  'pagesLearn/pages/answer/questioning/index': fields.relationId ? ask : askMore,
  'pagesLearn/pages/interview/interviewAnswerApp': interview,
}

const open = pages[route] ?? (() => tell(new Error('学校网站没有这个页面')))
// Promise.resolve() also accepts pages that return nothing, such as askMore(), so they can share
// this catch with the async ones.
Promise.resolve(open()).catch((error) => {
  if (!page.firstElementChild) page.append(document.createElement('article'))
  tell(error)
})
