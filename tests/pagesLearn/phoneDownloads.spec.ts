/** Downloads in the phone apps, which store them as files. `downloads.spec.ts` tests them in a browser. */
import { createCipheriv } from 'node:crypto'
import { readFileSync } from 'node:fs'
import { basename, join } from 'node:path'
import { type App, expect, STATUS_LINE, test } from '../support/app'
import { inPhoneWithFiles } from '../support/phoneFiles'
import { lessonNamed } from '../support/school'
import { download, goOffline, LIST, PLAYER, remove, watch } from './lessonDownloads'

/** Its recording is a stream. */
const streamed = lessonNamed('生命体征的观察与记录')

/**
 * Starts the download from the home page and leaves it running. Callers wait for the label they
 * need, be it a percentage, a failure or the end.
 */
async function startDownload(app: App): Promise<void> {
  await app.open('/pages/pageHome/pageHome')
  await download(app, streamed)
}

for (const platform of ['android', 'ios'] as const) {
  test(`${platform}: a streamed lesson keeps the screen on, continues after a restart, plays offline, and leaves nothing behind`, async ({
    app,
  }) => {
    // `phone.files` maps the path of each stored file to its content, so the tests can read, clear
    // and refill the phone's storage directly.
    const phone = await inPhoneWithFiles(app, platform)
    await app.startAs('learner')
    const loaded: string[] = []
    // A request that the pause or the reload cuts off doesn't emit this event, so `loaded` holds
    // completed segments.
    app.page.on('requestfinished', (request) => {
      if (/download.*m4s/.test(request.url())) loaded.push(request.url())
    })
    await startDownload(app)
    const list = app.at(LIST)
    // Matches 10% to 99%, but neither 5% nor 100%: the download has stored something and still has
    // work to do when it is paused.
    await expect(list.getByText(/[1-9]\d%/)).toBeVisible()
    expect(await app.page.evaluate(() => window.awake)).toBe(1)
    await list.getByRole('button', { name: '暂停下载' }).click()
    await expect(list.getByText('已暂停')).toBeVisible()
    // Polled, because the screen may be released slightly after the label has changed.
    await expect.poll(() => app.page.evaluate(() => window.awake)).toBe(0)
    // The reload stands for a restart of the app: what was in memory is gone, and the download has
    // to go on from what was stored.
    await app.page.reload()
    await list.getByRole('button', { name: '开始下载' }).click()
    await expect(list.getByText('已下载')).toBeVisible()
    // Only the file that was under way may load again.
    expect(loaded.length - new Set(loaded).size).toBeLessThanOrEqual(1)

    // Without a network, the lesson can play only from the stored files.
    await goOffline(app)
    await watch(app, streamed)
    await app.back()
    await remove(app, streamed)
    // Comparing the paths with an empty list, rather than counting them, makes a failure name the
    // files left behind.
    expect([...phone.files.keys()]).toEqual([])
  })
}

test('deleting a lesson while it downloads leaves nothing behind', async ({ app }) => {
  const phone = await inPhoneWithFiles(app, 'android')
  await app.startAs('learner')
  await startDownload(app)
  const list = app.at(LIST)
  // Also matches a single digit, such as 3%, so the removal can hit the download early, while
  // files are still being written.
  await expect(list.getByText(/[1-9]\d?%/)).toBeVisible()
  await remove(app, streamed)
  expect([...phone.files.keys()]).toEqual([])
})

/** Lets the video service offer these addresses for every lesson. */
const offer = (app: App, ...urls: string[]) =>
  app.page.route(/getVodByVideoId/, (route) =>
    route.fulfill({ json: { list: urls.map((url) => ({ url })) } }),
  )

/**
 * The same lesson as one file and as a stream. Both addresses contain `download`, which the tests
 * use to recognise requests for it.
 */
const FILE = '/cdn/data/video/download/lesson.mp4'
const STREAM = '/cdn/data/video/download/lesson/replay.m3u8'

test('a download continues by itself after its address has expired, and on a tap after the phone was full', async ({
  app,
}) => {
  // The 403 answers below are part of the test and mustn't count as faults of the app.
  app.expectedFaults.push(STATUS_LINE)
  const phone = await inPhoneWithFiles(app, 'android')
  // Too little for the whole lesson, so the download has to stop on the way until the test makes
  // room.
  phone.room = 300_000
  await app.startAs('learner')
  const loaded: string[] = []
  // `signature` counts the addresses given out, and `left` the segments that the latest one may
  // still deliver.
  let signature = 0
  let left = 0
  // Asking for the address again is the way out of an expired one: it brings a new signature and
  // eight more segments.
  await app.page.route(/getVodByVideoId/, (route) => {
    signature += 1
    left = 8
    return route.fulfill({
      json: { list: [{ url: `/cdn/data/video/sign-${signature}/replay.m3u8?sign=${signature}` }] },
    })
  })
  await app.page.route(/sign-\d+\/.*m4s/, (route) => {
    // The check comes before the decrement: with 8 left, eight requests see 8 down to 1 and pass,
    // and the ninth sees 0 and gets a 403. So does every later one, until a new address resets the
    // count.
    if (left-- <= 0) return route.fulfill({ status: 403 })
    // Keeps the bare file name. The signature in the path differs between addresses, so with whole
    // URLs a segment that was loaded twice would look like two.
    loaded.push(route.request().url().split('/').at(-1)!)
    return route.continue()
  })
  await startDownload(app)
  const list = app.at(LIST)
  await expect(list.getByText('手机空间不足')).toBeVisible()
  phone.room = Infinity
  // A full phone needs this tap, unlike an expired address, which the app has to replace unasked.
  await list.getByRole('button', { name: '开始下载' }).click()
  await expect(list.getByText('已下载')).toBeVisible()
  // The test taps twice, to start and to resume, so more than three addresses mean that the app
  // has fetched some by itself.
  expect(signature).toBeGreaterThan(3)
  // Only the file that didn't fit was loaded twice.
  expect(loaded.length).toBe(new Set(loaded).size + 1)
  await goOffline(app)
  await watch(app, streamed)
})

test('an iPhone prefers streams, and stores them outside of backups', async ({ app }) => {
  const phone = await inPhoneWithFiles(app, 'ios')
  await app.startAs('learner')
  // The file comes first, so an app that simply took the first address would fail this test.
  await offer(app, FILE, STREAM)
  await startDownload(app)
  const list = app.at(LIST)
  await expect(list.getByText('已下载')).toBeVisible()
  const paths = [...phone.files.keys()]
  // A stream is stored as many files, where a plain video would be a single one.
  expect(paths.length).toBeGreaterThan(10)
  // Collects the offending paths, those outside the folder that iOS leaves out of backups and
  // those of plain videos, so that a failure shows them.
  expect(paths.filter((path) => !path.startsWith('/Library/NoCloud/') || path.endsWith('.mp4'))).toEqual([])
})

test('an iPhone continues and plays a file that an earlier version of the app has begun', async ({ app }) => {
  const phone = await inPhoneWithFiles(app, 'ios')
  await app.startAs('learner')
  // With no stream on offer, the app has to begin the plain file.
  await offer(app, FILE)
  await startDownload(app)
  const list = app.at(LIST)
  await expect(list.getByText(/[1-9]\d%/)).toBeVisible()
  await list.getByRole('button', { name: '暂停下载' }).click()
  // Waits until the part loaded so far is stored as the one file that the next lines move.
  await expect.poll(() => phone.files.size).toBe(1)
  const [[path, begun]] = phone.files
  phone.files.clear()
  // Puts the same bytes where the earlier version kept them. The app has to find them there,
  // although its path now points elsewhere.
  phone.store(path.replace('/Library/NoCloud/', '/Documents/'), begun)

  // Playwright asks the route added last first, so this offer replaces the one above. The stream
  // is now available, but the begun file must still be finished.
  await offer(app, FILE, STREAM)
  await app.page.reload()
  // Waiting starts before the tap, or a quick request could be missed.
  const request = app.page.waitForRequest(/download/)
  await list.getByRole('button', { name: '开始下载' }).click()
  // Byte positions start at 0, so with 5000 bytes stored the rest begins at byte 5000:
  // `bytes=5000-`. A download from scratch would fail here.
  expect((await request).headers().range).toBe(`bytes=${begun.length}-`)
  await expect(list.getByText('已下载')).toBeVisible()
  // The finished file is back at the usual path, and nothing remains in the old folder.
  expect([...phone.files.keys()]).toEqual([path])
  await goOffline(app)
  await watch(app, streamed)
})

test('a phone that was set up from a backup streams its lessons, and can download them again', async ({
  app,
}) => {
  const phone = await inPhoneWithFiles(app, 'ios')
  await app.startAs('learner')
  await startDownload(app)
  const list = app.at(LIST)
  await expect(list.getByText('已下载')).toBeVisible()
  // Backups don't contain the videos, so such a phone has the app's records of a download but not
  // its files.
  phone.files.clear()
  await app.page.reload()
  // The network is still on here: with the files missing, the lesson has to come from the online
  // stream.
  await watch(app, streamed)
  await app.back()
  await list.getByRole('button', { name: '开始下载' }).click()
  await expect(list.getByText('已下载')).toBeVisible()
  // Counts the files, as the label alone could come from the old record.
  expect(phone.files.size).toBeGreaterThan(10)
})

test("an iPhone that can't play stored streams says so, and plays the lesson online", async ({ app }) => {
  await inPhoneWithFiles(app, 'ios', 'none')
  await app.startAs('learner')
  await startDownload(app)
  const list = app.at(LIST)
  await expect(list.getByText('本课不能下载，可在线观看')).toBeVisible()
  // The failed download mustn't block the lesson: a tap on its name still opens the player.
  await list.getByRole('button', { name: streamed.name }).click()
  // This browser can't play streams itself, as iPhones do.
  await expect(app.at(PLAYER).locator('video')).toHaveAttribute('src', /replay\.m3u8$/)
})

test('an encrypted lesson with separate sound can be heard offline', async ({ app }) => {
  await inPhoneWithFiles(app, 'ios')
  await app.startAs('learner')
  // Sixteen ASCII characters make the 16 bytes that AES-128 requires.
  const key = Buffer.from('0123456789abcdef')
  await offer(app, '/cdn/secret/replay.m3u8')
  // Serves the stream from the local folder and encrypts it on the way, so the stored test files
  // can stay plain.
  await app.page.route('**/cdn/secret/**', (route) => {
    const name = basename(route.request().url())
    if (name === 'key') return route.fulfill({ body: key })
    const file = readFileSync(join(import.meta.dirname, 'stream', name))
    const isList = name.endsWith('.m3u8')
    // `replace` with a string changes the first match only. That is enough, as a key tag applies
    // to the segments after it until another one follows. A playlist without `#EXTINF`, such as
    // one that just lists other playlists, stays as it is. The explicit IV has to equal the one
    // used for encrypting below; without it, players derive the IV from the segment's number.
    if (isList)
      return route.fulfill({
        body: `${file}`.replace(
          '#EXTINF',
          `#EXT-X-KEY:METHOD=AES-128,URI="key",IV=0x${'0'.repeat(32)}\n#EXTINF`,
        ),
      })
    // Every file gets a new cipher, since each segment is decrypted on its own, starting from the
    // IV. `final` adds the padding that the player expects.
    const cipher = createCipheriv('aes-128-cbc', key, Buffer.alloc(16))
    return route.fulfill({ body: Buffer.concat([cipher.update(file), cipher.final()]) })
  })
  await startDownload(app)
  await expect(app.at(LIST).getByText('已下载')).toBeVisible()
  await goOffline(app)
  await watch(app, streamed)
  // Chromium's own counter of decoded sound, which TypeScript's DOM types lack, hence the cast. A
  // picture without sound would play just as well, so watching alone doesn't prove that the sound
  // was stored.
  const heard = await app
    .at(PLAYER)
    .locator('video')
    .evaluate((one) => (one as unknown as Record<string, number>).webkitAudioDecodedByteCount)
  expect(heard).toBeGreaterThan(0)
})
