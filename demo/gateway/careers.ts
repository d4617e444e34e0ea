/*
 * Answers requests about cities, regions, jobs and live rooms. Jobs come from the current school,
 * either open or past ones, and pass through the same filter by region before they're cut into
 * pages.
 */
import { flag } from '../../src/kernel_module/utils/util/flag'
import { type Call, gateway, paged } from '../lib/gateway'
import { areas, areasBelow } from '../school/areas'
import { cities } from '../school/cities'
import { type Job, jobsOf, pastJobsOf } from './careers/jobs'
import { liveRoomsOf, roomFor } from './careers/liveRooms'

/**
 * A province or city that is missing or empty doesn't restrict the jobs. If both are given, both
 * must match.
 */
const inArea = (jobs: Job[], { query }: Call) =>
  paged(
    jobs.filter(
      ({ province, city }) =>
        (!query.province || province === query.province) && (!query.city || city === query.city),
    ),
    query,
  )

export default gateway({
  getCitys: () => cities.map((name) => ({ name })),
  geoArea: ({ query }) => areasBelow(query.parentId),
  // Looks up the same regions as geoArea, but takes the parent from id and only returns two
  // fields.
  getGeoArea: ({ query }) => areasBelow(query.id).map(({ id, areaName }) => ({ id, areaName })),

  // The answer is the same for everyone: the first province and its first city.
  orgSubscribe: () => {
    const [province] = areas
    const [city] = province.children
    return {
      isSubscribe: flag(true),
      level: '0',
      province: province.areaName,
      provinceId: province.id,
      city: city.areaName,
      cityId: city.id,
    }
  },
  getInnerPushList: (call) => inArea(jobsOf(call.org), call),
  getPastJobList: (call) => inArea(pastJobsOf(call.org), call),

  getDirectBroadcastingList: ({ org, user, query }) =>
    paged(
      liveRoomsOf(org).map((room) => roomFor(user, room)),
      query,
    ),
})
