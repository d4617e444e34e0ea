import { expect, test, vi } from 'vitest'
import { keepVideo } from './videoFiles'

test('who stopped a download before its video was found pays for none of it', async () => {
  const fetched = vi.spyOn(globalThis, 'fetch')
  const kept = keepVideo('lesson', 'https://school.test/lesson.mp4', AbortSignal.abort(), () => {})
  await expect(kept).rejects.toThrow()
  expect(fetched).not.toHaveBeenCalled()
})
