/*
 * Searches schools by name and region. One invented school per district is built when the module
 * loads, with its details derived from its position, and schoolsIn puts the app's own schools in
 * front on each call. It then replaces the list of places with three separate names.
 */
import { type Area, areas } from '../../school/areas'
import type { Org } from '../../school/orgs'
import { picture } from '../../static/pictures'

interface NearbySchool {
  oname: string
  orgUrl: string
  mobile?: string
  address?: string
  /** Province, city and district. */
  places: Area[]
}

/**
 * The first 11 districts use these as they are. After that they repeat with the district's name
 * added, so index 11 is the first name again.
 */
const names = [
  '青松职业培训学校',
  '一页纸公考学堂',
  'A&B 会计教室',
  '白桦护理学校',
  '100%到课自习室',
  '远山教师资格中心',
  '云梯职业学堂',
  '晨读时光书院',
  '北窗财会学校',
  '小满学习中心',
  '守正医护培训',
]
const streets = ['文汇路', '学府街', '桐花巷', '望江路', '书香里']

/** A school in every district. Some lack a phone number, a street or a location. */
const nearby: NearbySchool[] = areas
  .flatMap((province) =>
    province.children.flatMap((city) => city.children.map((area) => [province, city, area])),
  )
  .map((places, at) => ({
    oname: at < names.length ? names[at] : `${names[at % names.length]}（${places[2].areaName}）`,
    orgUrl: picture('logo', names[at % names.length]),
    mobile: at % 5 === 2 ? '' : `400-000-${2001 + at}`,
    address: at % 7 === 4 ? '' : `${streets[at % streets.length]} ${12 + at * 7} 号`,
    places: at === 4 ? [] : places,
  }))

/**
 * Places hold just the first province, so a search by city or district leaves these schools out.
 */
const ownRecord = ({ oname, logo, telphone, address }: Org): NearbySchool => ({
  oname,
  orgUrl: logo,
  mobile: telphone,
  address,
  places: areas.slice(0, 1),
})

/** Searches schools by region and name. The app's own schools come first. */
export function schoolsIn(orgs: Org[], place: string | undefined, name: string) {
  // Matching any level means that a city's id finds the schools in its districts. A school without
  // places shows up only when no region is given, and its region names are undefined.
  return [...orgs.map(ownRecord), ...nearby]
    .filter(({ oname, places }) => oname.includes(name) && (!place || places.some(({ id }) => id === place)))
    .map(({ places: [province, city, area], ...school }) => ({
      ...school,
      provinceName: province?.areaName,
      cityName: city?.areaName,
      areaName: area?.areaName,
    }))
}
