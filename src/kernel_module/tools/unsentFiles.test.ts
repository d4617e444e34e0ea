import { expect, test, vi } from 'vitest'
import { listSavedFiles, removeFile, saveFile } from '@/phone/files'
import { forgetOldFiles, keepFile } from './unsentFiles'

vi.mock('@/phone/files', async (original) => ({
  fileName: (await original<typeof import('@/phone/files')>()).fileName,
  saveFile: vi.fn(async (_path: string, address: string) => {
    const name = address.split('/').at(-1)
    return `saved/0123456789abcdef0123456789abcdef-${name}`
  }),
  listSavedFiles: vi.fn(),
  removeFile: vi.fn(async () => {}),
}))

const DAY = 24 * 60 * 60 * 1000

test('an unsent file is deleted after 30 days; documents stay', async () => {
  const waiting = await keepFile('blob:1')
  const daysAgo = (days: number, filePath: string) => ({
    filePath,
    size: 1,
    createTime: Date.now() - days * DAY,
  })
  vi.mocked(listSavedFiles).mockResolvedValue([
    daysAgo(31, waiting),
    daysAgo(400, 'saved/0123456789abcdef0123456789abcdef-讲义.pdf'),
    daysAgo(29, waiting),
  ])
  await forgetOldFiles()
  expect(vi.mocked(removeFile).mock.calls).toEqual([[waiting]])
})

test('if the phone is full, a file lasts until the app closes', async () => {
  vi.mocked(saveFile).mockRejectedValueOnce(new Error('full'))
  expect(await keepFile('blob:2')).toBe('blob:2')
})
