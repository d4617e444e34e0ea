/*
 * Collects share sheets and posters with the props to open them, and appends the entries of
 * `posterSamples`. Props come from two sources: `product`, `job` and `week` ask the gateway for a
 * real record when they are called, while `shared` wraps fixed values that are set when the list
 * is built. Entries without `props` are opened with none.
 */
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { REG_TYPE } from '@/kernel_module/common/baseInfo'
import { cdnUrl } from '@/kernel_module/common/config'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { groupByClass } from '@/kernel_module/utils/timetable'
import { formatDay } from '@/kernel_module/utils/util'
import { schoolNow } from '@/kernel_module/utils/util/date'
import { posterSamples, type Sample } from './posterSamples'

async function product() {
  const found = await getAction(globel.getClassifyRelationSearchPage, { name: '班', size: 5, current: 1 })
  // A null response or an empty page leaves all three fields undefined instead of throwing;
  // `regType` is then NaN.
  const { id, type, name } = found?.records?.[0] ?? {}
  return { jobDetailItem: { id, type, name }, regType: Number(type) }
}

async function job() {
  const found = await getAction(globel.getInnerPushList, { size: 5, current: 1 })
  // The sheet gets the position's `stationId` under the name `id`.
  const { stationId: id, jobName } = found?.records?.[0] ?? {}
  return { jobDetailItem: { id, jobName }, regType: REG_TYPE.position }
}

async function week() {
  const plans = await getAction(globel.getStuPlanClasses)
  // The first plan class is used. Without one, the id is undefined and the schedule is still
  // requested.
  const planclassesId = plans?.[0]?.id
  // Spread into both the request and `pageQuery`, so the dates on the timetable match the lessons
  // that were loaded. The week is that of the school's clock.
  const days = {
    beginDate: formatDay(schoolNow().startOf('week')),
    endDate: formatDay(schoolNow().endOf('week')),
  }
  // An empty list stands in for null, because the grouping and the count below both need an array.
  const lessons = (await getAction(globel.planclassesScheduleList, { planclassesId, ...days })) ?? []
  return {
    pageQuery: { planclassesId, ...days, dataList: groupByClass(lessons), count: lessons.length },
  }
}

/**
 * Returns a function, as `props` requires. The item is spread after the default id, so an `id` in
 * it would replace '1'.
 */
const shared = (item: object) => () => ({ jobDetailItem: { id: '1', ...item } })
/**
 * Called while the list below is being built, so the address is fixed at import.
 */
const poster = () => cdnUrl('/static/imgs/market/disbusi-share.jpg')

/** Named like the components. If two have the same name, one also has its package. */
export const samples: Sample[] = [
  {
    name: 'marketingSharePop',
    load: () => import('@/pagesCourse/components/share-pop/marketingSharePop'),
    props: product,
  },
  { name: 'disbSharePop', load: () => import('@/pagesCourse/components/share-pop/disbSharePop') },
  {
    name: 'disbSharePop/points',
    load: () => import('@/pagesSystem/components/share-pop/disbSharePop'),
  },
  {
    name: 'findSharePop',
    load: () => import('@/pagesSystem/components/share-pop/findSharePop'),
    props: shared({ name: '护士资格考试成绩查询', poster: poster() }),
  },
  {
    name: 'marketingSharePop/estimates',
    load: () => import('@/pagesSystem/components/share-pop/marketingSharePop'),
    props: shared({ name: '护士资格考试估分', shareImgUrl: poster() }),
  },
  {
    name: 'integralSharePop',
    load: () => import('@/pagesSystem/components/share-pop/integralSharePop'),
    props: shared({ name: '错题活页本' }),
  },
  {
    name: 'indexInformation',
    load: () => import('@/components/share-module/indexInformation'),
    // Not made with `shared`, because `posterRoute` has to sit beside `jobDetailItem`, not inside
    // it.
    props: () => ({
      jobDetailItem: { id: '1', title: '静脉输液操作要点' },
      posterRoute: $mRoutesConfig.INFORMATIONDETAILS,
    }),
  },
  {
    name: 'positionSharePop',
    load: () => import('@/pagesJob/components/share-pop/positionSharePop'),
    props: job,
  },
  {
    name: 'indexMarketingPop',
    load: () => import('@/pagesJob/components/share-pop/indexMarketingPop'),
    props: shared({ poster: poster() }),
  },
  {
    name: 'indexMarketingPop/help',
    load: () => import('@/pagesSystem/components/share-pop/indexMarketingPop'),
    props: shared({}),
  },
  {
    name: 'doubleTweleveSharePop',
    load: () => import('@/pagesSystem/components/share-pop/doubleTweleveSharePop'),
  },
  {
    name: 'classTimeTable',
    load: () => import('@/pagesLearn/components/poster/classTimeTable'),
    props: week,
  },
  ...posterSamples,
]
