import { expect, it, vi } from 'vitest'
import { $mRoutesConfig } from './kernel_module/common/routes'
import { findPage } from './pageFiles'

vi.mock('virtual:page-files', async () => {
  const { $mRoutesConfig } = await import('./kernel_module/common/routes')
  return { default: { [$mRoutesConfig.CLASSTIMETABLE]: () => Promise.resolve({}) } }
})

it('a page lies across the screen only where it is there: what says that it is absent stands upright', () => {
  expect(findPage($mRoutesConfig.CLASSTIMETABLE)).toMatchObject({ title: '课程表', isLandscape: true })
  expect(findPage($mRoutesConfig.ACTIVITY_ALI)).toEqual({ title: '课堂', load: expect.any(Function) })
  expect(findPage('/pages/nowhere')).toBeUndefined()
})
