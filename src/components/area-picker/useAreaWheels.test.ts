/*
 * Drives the area wheels with a hand-operated loader, so that each test decides when and in which
 * order lists arrive or fail. A test starts a load through `fill`, `choose`, `ready` or
 * `turnBack`, then settles the waiting requests by the name of their parent. Expectations compare
 * the names of the selected areas, from the top level down.
 */
import { expect, it } from 'vitest'
import type { AreaRecord } from '@/kernel_module/api/paths'
import { useAreaWheels } from './useAreaWheels'

/**
 * Areas by the name of their parent. 市辖区 stands below both 丁市 and 戊市, so the same name occurs in
 * two provinces, and 丙省 has nothing below it.
 */
const tree: Record<string, string[]> = {
  '': ['甲省', '乙省', '丙省', '丁市', '戊市'],
  甲省: ['甲一市', '甲二市'],
  乙省: ['乙一市'],
  丙省: [],
  甲一市: ['甲一一区'],
  甲二市: ['甲二一区', '甲二二区'],
  乙一市: ['乙一一区'],
  丁市: ['市辖区'],
  戊市: ['市辖区'],
  市辖区: ['东区'],
}

/** Responds only when told to, in any order. */
function slowAreas() {
  const waiting: { parent: string; answer: () => void; fail: () => void }[] = []
  const load = (parent?: AreaRecord) =>
    new Promise<AreaRecord[]>((resolve, reject) => {
      const name = parent?.areaName ?? ''
      // The name doubles as the id, so 市辖区 has the same id in both provinces and only the level
      // above tells them apart.
      const areas = tree[name].map((areaName) => ({ id: areaName, areaName }))
      waiting.push({ parent: name, answer: () => resolve(areas), fail: () => reject(new Error('offline')) })
    })
  async function settle(parent: string, how: 'answer' | 'fail' = 'answer') {
    // The request must already be waiting. With several for one parent, the oldest is settled.
    const at = waiting.findIndex((call) => call.parent === parent)
    waiting.splice(at, 1)[0][how]()
    // A timer runs after all pending promise callbacks, so by then the wheels have stored the list
    // and asked for the next level.
    await new Promise((resolve) => setTimeout(resolve))
  }
  return { load, settle }
}

async function filledWheels() {
  const areas = slowAreas()
  const wheels = useAreaWheels(3, areas.load)
  void wheels.fill()
  // From the top down, because a level is requested only once its parent has been selected.
  for (const parent of ['', '甲省', '甲一市']) await areas.settle(parent)
  const names = () => wheels.selection.value.map((area) => area?.areaName)
  return { ...areas, wheels, names }
}

it('starts with the first area of each level, and again below a new choice', async () => {
  const { wheels, names, settle } = await filledWheels()
  expect(names()).toEqual(['甲省', '甲一市', '甲一一区'])
  wheels.choose(1, '甲二市')
  await settle('甲二市')
  // The last wheel has nothing below it, so this choice loads nothing and needs no `settle`.
  wheels.choose(2, '甲二二区')
  expect(names()).toEqual(['甲省', '甲二市', '甲二二区'])
  wheels.choose(0, '乙省')
  await settle('乙省')
  await settle('乙一市')
  expect(names()).toEqual(['乙省', '乙一市', '乙一一区'])
  wheels.choose(0, '丙省')
  await settle('丙省')
  // An empty list still counts as a list: its selection is undefined, loading stops before the
  // third level, and `ready` gives true.
  expect([await wheels.ready(), names()]).toEqual([true, ['丙省', undefined]])
})

it('never mixes the areas of two provinces, however late a response arrives', async () => {
  const { wheels, names, settle } = await filledWheels()
  wheels.choose(0, '乙省')
  wheels.choose(0, '甲省')
  const isReady = wheels.ready()
  // The newer request is answered first. When 乙省 arrives afterwards, its run is no longer the
  // latest, so its list is dropped.
  await settle('甲省')
  await settle('乙省')
  await settle('甲一市')
  expect([await isReady, names()]).toEqual([true, ['甲省', '甲一市', '甲一一区']])
})

it('retries a list that failed to load', async () => {
  const { wheels, names, settle } = await filledWheels()
  wheels.choose(0, '乙省')
  await settle('乙省', 'fail')
  expect(names()).toEqual(['乙省'])
  const isReady = wheels.ready()
  // `ready` first awaits the failed run and only then requests the list again. Without this pause
  // there would be no request to settle.
  await new Promise((resolve) => setTimeout(resolve))
  await settle('乙省')
  await settle('乙一市')
  expect([await isReady, names()]).toEqual([true, ['乙省', '乙一市', '乙一一区']])
})

it('starts at the areas that the page shows, each time it opens', async () => {
  let shown = ['甲省', '甲二市']
  const areas = slowAreas()
  const wheels = useAreaWheels(2, areas.load, () => shown)
  const names = () => wheels.selection.value.map((area) => area?.areaName)
  void wheels.fill()
  for (const parent of ['', '甲省']) await areas.settle(parent)
  expect(names()).toEqual(['甲省', '甲二市'])

  wheels.choose(1, '甲一市')
  await wheels.turnBack()
  expect(names()).toEqual(['甲省', '甲二市'])

  shown = ['乙省', '乙一市']
  // The old second list has no 乙一市, so `turnBack` only chooses 乙省. The load that this starts then
  // picks 乙一市 from the new list.
  const isReady = wheels.turnBack()
  await areas.settle('乙省')
  expect([await isReady, names()]).toEqual([true, ['乙省', '乙一市']])
})

it('finds areas with the same names in another province', async () => {
  let shown = ['丁市', '市辖区', '东区']
  const areas = slowAreas()
  const wheels = useAreaWheels(3, areas.load, () => shown)
  void wheels.fill()
  for (const parent of ['', '丁市', '市辖区']) await areas.settle(parent)

  shown = ['戊市', '市辖区', '东区']
  // Choosing 戊市 removes the lower lists at once, yet `turnBack` still walks the old ones and finds
  // 市辖区 there. `choose` must ignore that, or a newer run would start at the third level without a
  // second list.
  const isReady = wheels.turnBack()
  await areas.settle('戊市')
  await areas.settle('市辖区')
  expect([await isReady, wheels.selection.value.map((area) => area?.areaName)]).toEqual([true, shown])
})
