import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { loadedPop } from '@/components/share-pop/loadedPop'
import { posterSamples } from './posterSamples'

export interface Sample {
  name: string
  load: Parameters<typeof loadedPop>[0]
  /** what its page would give it, from the platform where that matters */
  props?: () => object | Promise<object>
}

async function product() {
  const found = await getAction(globel.getClassifyRelationSearchPage, { name: '班', size: 5, current: 1 })
  const { id, type, name } = found?.records?.[0] ?? {}
  return { jobDetailItem: { id, type, name }, regType: Number(type) }
}

/** By the names that pages know them by. */
export const samples: Sample[] = [
  {
    name: 'marketingSharePop',
    load: () => import('@/pagesCourse/components/share-pop/marketingSharePop'),
    props: product,
  },
  ...posterSamples,
]
