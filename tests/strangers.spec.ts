/** Protection against attackers and data leaks. */
import { spawn } from 'node:child_process'
import { expect, test } from './support/app'
import { takenOutside } from './support/photo'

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
    app.expectedFaults.push(/Content Security Policy/)
    await app.page.route(ELSEWHERE, (route) => route.fulfill({ body: 'hasRun = true' }))
    await app.startAs('visitor')
    await app.open('/pagesBase/pages/agreement/userAgreement')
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
      const added = document.createRange().createContextualFragment(markup)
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
  const answers = (host: string) =>
    fetch(`http://${host}:${port}/demo/unknown`).then(
      ({ ok }) => ok,
      () => false,
    )
  try {
    await expect.poll(() => answers('127.0.0.1'), { timeout: 60_000 }).toBe(true)
    // Another address of this machine, such as a neighbour on the network would use.
    expect(await answers('127.0.0.2')).toBe(false)
  } finally {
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
    const chooser = app.page.waitForEvent('filechooser')
    await app.page.getByText('从相册选择').click()
    await (await chooser).setFiles({ name, mimeType: 'image/jpeg', buffer })
  }

  await app.top.getByRole('button', { name: '更多' }).click()
  await send('病历.jpg', Buffer.from('%PDF-1.7'))
  await app.told('文件不是可识别的图片，没有添加')
  await send('窗外.jpg', photo)
  await expect(sent).toHaveCount(1)
  const published = await app.page.request.get((await sent.getAttribute('src'))!.replace(/\?.*/, ''))
  expect((await published.body()).includes('Exif')).toBe(false)
  const [width, height] = await sent.evaluate((image: HTMLImageElement) => [
    image.naturalWidth,
    image.naturalHeight,
  ])
  expect(width / height).toBeCloseTo(2 / 3, 1)
})
