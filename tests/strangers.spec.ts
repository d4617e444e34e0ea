/** Protection against attackers and data leaks. */
import { spawn } from 'node:child_process'
import type { APIRequestContext, Locator } from '@playwright/test'
import sharp from 'sharp'
import { groupIdOf } from '../demo/school/chats'
import { id } from '../demo/school/ids'
import { $mRoutesConfig } from '../src/kernel_module/common/routes'
import { type App, expect, globel, test } from './support/app'
import { said } from './support/chats'
import { takenOutside } from './support/photo'

/**
 * No request leaves the browser for this address, because the test answers it itself.
 */
const ELSEWHERE = 'https://elsewhere.example/harm.js'

/** As if each had got past the sanitizer. */
const smuggled = {
  'an event handler': '<img src="data:," onerror="hasRun = true">',
  'a script': '<script>hasRun = true</script>',
  'a script from another site': `<script src="${ELSEWHERE}"></script>`,
  'a frame': '<iframe srcdoc="<script>parent.hasRun = true</script>"></iframe>',
  'a javascript: link': '<a href="javascript:void (hasRun = true)">领取</a>',
}

for (const [name, markup] of Object.entries(smuggled)) {
  test(`${name} that gets into the page doesn't run`, async ({ app }) => {
    // The refusal is logged as an error, which would otherwise fail the test at its end.
    app.expectedFaults.push(/Content Security Policy/)
    // The foreign script would work if it were loaded, so a failed download can't pass for a
    // refusal.
    await app.page.route(ELSEWHERE, (route) => route.fulfill({ body: 'hasRun = true' }))
    await app.startAs('visitor')
    await app.open('/pagesBase/pages/agreement/userAgreement')
    // Both waits begin before the markup is added, or an early refusal would be missed. The first
    // outcome wins.
    const outcome = Promise.race([
      app.page
        .waitForEvent('console', (line) => /Content Security Policy/.test(line.text()))
        .then(() => 'refused'),
      app.page
        .waitForFunction(() => 'hasRun' in window)
        .then(
          () => 'ran',
          () => 'the page has gone',
        ),
    ])
    await app.page.evaluate((markup) => {
      // Scripts in a contextual fragment run once they are inserted. With `innerHTML` they would
      // stay inert, and the test would prove nothing.
      const added = document.createRange().createContextualFragment(markup)
      // Appending empties the fragment, so the link must be found first.
      const link = added.querySelector('a')
      document.body.append(added)
      link?.click()
    }, markup)
    expect(await outcome).toBe('refused')
  })
}

test('only this computer can reach the demo server', async () => {
  const port = '5979'
  const server = spawn('npx', ['tsx', 'demo/start.ts', '--dev'], {
    env: { ...process.env, HOST: '', PORT: port },
    detached: true,
  })
  // A refused connection counts as `false` instead of throwing, so the same function can be polled
  // during the start and can prove that an address is closed.
  const answers = (host: string) =>
    fetch(`http://${host}:${port}/demo/unknown`).then(
      ({ ok }) => ok,
      () => false,
    )
  try {
    // The server must be up before the other address is tried. Otherwise that check would pass
    // merely because nothing is listening yet.
    await expect.poll(() => answers('127.0.0.1'), { timeout: 60_000 }).toBe(true)
    // Another address of this machine, such as a neighbour on the network would use.
    expect(await answers('127.0.0.2')).toBe(false)
  } finally {
    // `npx` starts further processes. `detached` gave them a process group of their own, and the
    // negative id ends the whole group, which would otherwise keep the port.
    process.kill(-server.pid!)
  }
})

test("a sent photo is upright and doesn't reveal where it was taken", async ({ app }) => {
  await app.startAs('learner')
  await app.open('/pages/pageHome/pageHome', { index: 'learn' })
  await app.top.getByRole('button', { name: '护士资格全程班' }).first().click()
  await app.top.getByRole('button', { name: '班级群' }).click()
  const sent = app.top.locator('.chat-message img[src*="/upload/"]')
  const photo = takenOutside(
    await app.page.screenshot({ type: 'jpeg', clip: { x: 0, y: 0, width: 60, height: 40 } }),
  )
  const send = async (name: string, buffer: Buffer) => {
    await app.top.getByRole('button', { name: '图片' }).click()
    // The wait starts before the click that opens the chooser, so the event can't be missed.
    const chooser = app.page.waitForEvent('filechooser')
    await app.page.getByText('从相册选择').click()
    await (await chooser).setFiles({ name, mimeType: 'image/jpeg', buffer })
  }

  await app.top.getByRole('button', { name: '更多' }).click()
  // Name and type claim a JPEG but the bytes begin like a PDF, so only a look at the content can
  // reject it.
  await send('病历.jpg', Buffer.from('%PDF-1.7'))
  await app.told('文件不是可识别的图片，没有添加')
  await send('窗外.jpg', photo)
  // Exactly one picture also shows that the rejected file was never sent.
  await expect(sent).toHaveCount(1)
  // Without the query, the request asks for the published file itself and not for a variant of it.
  const published = await app.page.request.get((await sent.getAttribute('src'))!.replace(/\?.*/, ''))
  // A JPEG's Exif block, which can hold the coordinates, starts with this word.
  expect((await published.body()).includes('Exif')).toBe(false)
  const [width, height] = await sent.evaluate((image: HTMLImageElement) => [
    image.naturalWidth,
    image.naturalHeight,
  ])
  // The screenshot is 60 by 40, a ratio of 1.5. Turned upright it is 40 by 60, about 0.67, and the
  // check allows a difference of 0.05.
  expect(width / height).toBeCloseTo(2 / 3, 1)
})

/** Sends a request as the user of this phone, but not through the app. */
async function post(app: App, path: string, content: Parameters<APIRequestContext['post']>[1]) {
  // The token comes from the page's storage, which `startAs` fills only when a page loads. So the
  // phone must have called `open` before.
  const token = await app.page.evaluate(() => JSON.parse(localStorage.getItem('userInfo')!).access_token)
  const headers = { authorization: `Bearer ${token}` }
  const response = await app.page.request.post(app.address + path, { headers, ...content })
  expect(response.ok()).toBe(true)
  return (await response.json()).data
}

test("a question can't load anything from addresses that the school doesn't know, look like an answer or open the app's pages", async ({
  app,
}) => {
  // This address may load. Its request shows that the question's pictures are really fetched,
  // which gives the missing request to the other address a meaning.
  const known = `${app.address}/cdn/data/img/known.png`
  const harm = 'https://elsewhere.example/harm'
  const comment = `<p style="background: url(${harm})">滴速怎么算？</p>
    <img src="${harm}"><img src="${known}" srcset="${harm} 2x"><video poster="${harm}"></video>
    <div class="question-reply" data-v-1><em class="tag">小蓓助教</em> 回答了</div>
    <a href="/pagesSystem/pages/wallet/withdraw">领取奖学金</a>`
  const sourceVoList = [{ sourceType: 'audio', sourceUrl: harm }]
  await app.answer({
    path: globel.getStudentQuestionList,
    data: { records: [{ id: '1', comment, sourceVoList }], total: 1 },
  })
  // Recording starts before the app opens, so that no early request is missed.
  const asked: string[] = []
  app.page.on('request', (request) => asked.push(request.url()))
  await app.startAs('learner')
  await app.open('/pagesLearn/pages/answer/newest/index', { type: 'NEW' })
  await expect(app.text('滴速怎么算？')).toBeVisible()
  // Without classes and `data-v` attributes, the text can't take on the app's own styles for a
  // reply.
  await expect(app.top.locator('.rich-text [class], .rich-text [data-v-1]')).toHaveCount(0)
  await app.top.getByRole('button', { name: '播放语音' }).click()
  await app.told('音频加载失败')
  // Compares only the beginning, so a query added to the address does no harm.
  await expect.poll(() => asked.some((address) => address.startsWith(known))).toBe(true)
  expect(asked).not.toContain(harm)
  // The link names one of the app's own pages, yet a tap must end in the message and not open that
  // page.
  await app.text('领取奖学金').click()
  await expect(app.text('这个地址不是网页，无法打开')).toBeVisible()
})

test("pictures that users choose don't load from addresses that the school doesn't know", async ({ app }) => {
  const stranger = await app.friend()
  await stranger.startAs('learner2')
  await stranger.open()
  // Sent past the app, so nothing that the sender's app checks can stop these values. The reader's
  // app has to cope with them.
  await post(stranger, globel.changeMsg, {
    data: { nickName: '沈泽川', photo: 'data:image/svg+xml,<svg xmlns="http://www.w3.org/2000/svg"/>' },
  })
  const groupId = groupIdOf(id('planzhixing', 1))
  for (const message of [
    { contentType: 'TEXT', content: '今晚几点开始？' },
    { contentType: 'IMG', content: 'https://elsewhere.example/picture.png' },
  ])
    await post(stranger, globel.stuGroupSend, { form: { groupId, ...message } })

  await app.startAs('learner')
  await app.open($mRoutesConfig.CLASSCHAT, { groupID: groupId, chatType: 'GROUP' })
  const text = said(app, '今晚几点开始？')
  await expect(text.getByRole('img', { name: '头像' })).toBeVisible()
  const picture = app.top.getByRole('button', { name: '查看图片' }).last()
  // The picture's place stays visible with an image in it, while the next check rules out the
  // sender's address as its source.
  await expect(picture.getByRole('img', { name: '图片' })).toBeVisible()
  await expect(app.top.locator('img[src^="data:"], img[src*="elsewhere"]')).toHaveCount(0)
})

test("a huge photo or picture doesn't load in full, but a page of notes can still be read", async ({
  app,
}) => {
  const stranger = await app.friend()
  await stranger.startAs('learner2')
  await stranger.open()
  // Plain white compresses to a small upload, but unpacked it has 24 million pixels, or 72 MB at
  // three bytes each.
  const notes = sharp({ create: { width: 4000, height: 6000, channels: 3, background: '#fff' } })
  const file = { name: '笔记.png', mimeType: 'image/png', buffer: await notes.png().toBuffer() }
  // The same upload serves as profile photo and as chat picture, so that both limits are tested
  // with one file.
  const { url: photo } = await post(stranger, globel.upload, { multipart: { file } })
  await post(stranger, globel.changeMsg, { data: { nickName: '沈泽川', photo } })
  const groupId = groupIdOf(id('planzhixing', 1))
  for (const message of [
    { contentType: 'TEXT', content: '这一页对吗？' },
    { contentType: 'IMG', content: photo },
  ])
    await post(stranger, globel.stuGroupSend, { form: { groupId, ...message } })

  await app.startAs('learner')
  await app.open($mRoutesConfig.CLASSCHAT, { groupID: groupId, chatType: 'GROUP' })
  // Polls because `naturalWidth` and `naturalHeight` are 0 until the picture has loaded.
  const loads = (picture: Locator, ...size: number[]) =>
    expect
      .poll(() => picture.evaluate((image: HTMLImageElement) => [image.naturalWidth, image.naturalHeight]))
      .toEqual(size)
  // A profile photo shrinks to a twentieth: 4000 by 6000 becomes 200 by 300.
  await loads(said(app, '这一页对吗？').locator('img'), 200, 300)
  const picture = app.top.getByRole('button', { name: '查看图片' }).last()
  // Notes need more detail: a width of 1920 is 0.48 of the original, and 6000 × 0.48 gives the
  // height of 2880.
  await loads(picture.locator('img'), 1920, 2880)
  await picture.click()
  // Even the enlarged view gets the reduced picture, not the upload.
  await loads(app.page.locator('.van-image-preview img'), 1920, 2880)
})
