/*
 * Drives `gotoActivity`, `openAttch` and `goExam` through the real request and transfer helpers,
 * with the phone's file functions, the download and the router's `push` replaced. A test sets what
 * the gateway or the phone answers, calls the opener, then reads the last `push` or the toast.
 * These mocks and the toast are shared, so the hook below clears recorded calls, toast and session
 * before a test runs.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { openDocument, previewImage, saveFile } from '@/phone/files'
import { downloadFile } from '@/phone/http'
import { hideToast, screen } from '@/phone/screen'
import { $mRouter } from '../common/router'
import { $mRoutesConfig } from '../common/routes'
import { $ajax } from '../tools/calls/ajax'
import { Failure } from '../tools/failure'
import { provideSession, type Session } from '../tools/calls/session'
import { flag } from '../utils/util'
import { gotoActivity, openAttch, type LessonReference } from './public'
import { goExam } from './user'

// The results carry their input, so an assertion can tell which file went through: "a.zip" is
// saved as "saved/a.zip" and has the absolute path "/phone/saved/a.zip".
vi.mock('@/phone/files', () => ({
  previewImage: vi.fn(async () => {}),
  saveFile: vi.fn(async (_path: string, name: string) => `saved/${name}`),
  openDocument: vi.fn(async () => {}),
  listSavedFiles: async () => [],
  absolutePath: async (path: string) => `/phone/${path}`,
}))
// Only the download is replaced. Status 200 matters, because `bringFile` refuses other codes.
vi.mock('@/phone/http', async (original) => ({
  ...(await original<object>()),
  downloadFile: vi.fn(async ({ url }: { url: string }) => ({ statusCode: 200, tempFilePath: `temp:${url}` })),
}))

vi.mock('../tools/log')

const push = vi.spyOn($mRouter, 'push').mockImplementation(() => {})
const post = vi.spyOn($ajax, 'post')

beforeEach(() => {
  // This forgets calls but keeps implementations, so the fakes above go on working.
  vi.clearAllMocks()
  hideToast()
  provideSession({ userInfo: {}, switch_loading() {}, switch_down_loading() {} } as unknown as Session)
})

const { SIGNIN, ACTIVITY_OFFLINE, ACTIVITY_PLV_APP, ACTIVITY_ALI } = $mRoutesConfig

// The columns are the lesson, the gateway's check, the expected route and some of the fields the
// page gets. Rows with an undefined check never ask the gateway: the vendor's player needs no
// check, and a lesson without an activity id can't be checked. In the last row the schedule id is
// missing, so "7" comes from the check.
test.each<[LessonReference, object | undefined, string, object]>([
  [
    { isOnLine: flag(false), id: '1' },
    { activityStatus: 1, isSignUp: 0 },
    SIGNIN,
    { id: '1', scheduleId: '', isSignUp: 0 },
  ],
  [{ isOnLine: flag(false) }, { activityStatus: '1' }, SIGNIN, { activityStatus: '1' }],
  [{ isOnLine: flag(false) }, { activityStatus: 1, isSignUp: 1 }, ACTIVITY_OFFLINE, { isSignUp: 1 }],
  [{ isOnLine: flag(false) }, { activityStatus: 0, isSignUp: 0 }, ACTIVITY_OFFLINE, { activityStatus: 0 }],
  [{ pushType: '2', id: '1' }, undefined, ACTIVITY_PLV_APP, { activityId: '1', planclassesId: '' }],
  [{ isOnLine: flag(true) }, undefined, ACTIVITY_ALI, { isBought: 1 }],
  [{ isOnLine: flag(true), isBought: flag(false) }, undefined, ACTIVITY_ALI, { isBought: 0 }],
  [
    { isOnLine: flag(true), id: '1' },
    { scheduleId: '7' },
    ACTIVITY_ALI,
    { activityId: '1', scheduleId: '7' },
  ],
])('lesson %j with check %j opens %s', async (lesson, check, route, fields) => {
  post.mockResolvedValue(check)
  await gotoActivity(lesson)
  const [{ route: opened, query = {} }] = push.mock.lastCall!
  // Classroom pages get one packed `activityInfo`, the players get plain query fields.
  const { activityInfo, ...others } = query as { activityInfo?: string }
  expect(opened).toBe(route)
  expect(activityInfo ? JSON.parse(decodeURIComponent(activityInfo)) : others).toMatchObject(fields)
})

test('pictures are shown at once, other files are saved and opened as documents', async () => {
  await openAttch('https://host/a.png')
  expect(previewImage).toHaveBeenCalledWith(['temp:https://host/a.png'])
  // The extension is compared with its case, so "PNG" takes the path for documents.
  await openAttch('https://host/a.PNG')
  expect(openDocument).toHaveBeenCalledWith('saved/https://host/a.PNG')
  expect(screen.toast).toBeUndefined()
})

// In each row one step fails. With status 404, `bringFile` shows its own toast and throws a
// refusal, which `openFile` must not cover with the hint about file types. When only opening
// fails, the file is already saved, so the toast gives its path.
test.each([
  ['a.png', () => vi.mocked(previewImage).mockRejectedValueOnce(new Error()), '打开图片失败'],
  ['a.doc', () => vi.mocked(saveFile).mockRejectedValueOnce(new Error()), /^只支持查看pdf/],
  [
    'a.doc',
    () => vi.mocked(downloadFile).mockResolvedValueOnce({ statusCode: 404, tempFilePath: '' }),
    '文件已不存在',
  ],
  ['a.doc', () => vi.mocked(downloadFile).mockRejectedValueOnce(new Error('no network')), /检查网络$/],
  [
    'a.zip',
    () => vi.mocked(openDocument).mockRejectedValueOnce(new Error()),
    '文件已保存到本地路径：/phone/saved/a.zip',
  ],
])("if %s can't be opened, a toast tells why", async (address, fail, toast) => {
  // Runs here and not while the table is built, or the one-time failures of all rows would queue
  // up before the first test.
  fail()
  await openAttch(address)
  expect(screen.toast?.title).toMatch(toast)
})

test("a collection's question sets open as one exam, in order; if one fails to load, nothing opens", async () => {
  const getOss = vi.spyOn($ajax, 'getOss').mockImplementation((async ({ url }: { url: string }) => {
    // The first set arrives 20 ms after the second, so the expected order holds only if results
    // follow the list and not their arrival.
    await new Promise((resolve) => setTimeout(resolve, url === 'first' ? 20 : 0))
    return { name: url }
  }) as typeof $ajax.getOss)
  post.mockResolvedValue([{ url: 'first', userAnswer: 'A' }, { url: 'second' }])
  const exams = () => {
    const { examList, ...query } = push.mock.lastCall![0].query as { examList: string }
    return [JSON.parse(decodeURIComponent(examList)), query]
  }
  await goExam({ collectId: '5' }, 'look')
  expect(exams()).toEqual([[{ name: 'first', userAnswer: 'A' }, { name: 'second' }], { collectId: '5' }])
  await goExam({ collectId: '5' }, 'do')
  // Starting again drops the saved answers and adds `redoExam`.
  expect(exams()).toEqual([[{ name: 'first' }, { name: 'second' }], { collectId: '5', redoExam: '1' }])

  // The two exams above were pushed, so their calls must be forgotten before checking that nothing
  // opens.
  push.mockClear()
  getOss.mockRejectedValueOnce(new Failure('refused', '服务器错误:404', 404))
  await goExam({ collectId: '5' }, 'look')
  expect(push).not.toHaveBeenCalled()
})
