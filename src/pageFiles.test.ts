// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'
import { $mRoutesConfig } from './kernel_module/common/routes'
import { findPage } from './pageFiles'

vi.mock('./pages/pageHome/pageHome.vue', () => ({ default: 'home' }))
vi.mock('./components/page-absent/page-absent.vue', () => ({ default: 'absent' }))
// Vitest hoists `vi.mock` above the imports, so the factory imports the routes itself.
vi.mock('virtual:page-files', async () => {
  const { $mRoutesConfig } = await import('./kernel_module/common/routes')
  const load = async () => ({ default: 'timetable' })
  return { pageFiles: { [$mRoutesConfig.CLASSTIMETABLE]: { title: '课程表', marks: ['landscape'], load } } }
})

// MYORDER has no entry in the mocked `pageFiles`, so its `load` falls back to the absent page.
it.each([
  ['PAGE_HOME', 'home'],
  ['CLASSTIMETABLE', 'timetable'],
  ['MYORDER', 'absent'],
] as const)('%s loads the component "%s"', async (key, page) => {
  expect(await findPage($mRoutesConfig[key])!.load()).toMatchObject({ default: page })
})

// A path missing from the page table yields no source, not even the absent page.
it("only the app's own pages open", () => expect(findPage('/pages/nowhere')).toBeUndefined())
