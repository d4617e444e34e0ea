/**
 * Holds a fixed tree of provinces, cities and districts, and looks up the children of one node for
 * a picker. The tree is built once on loading, and callers get its own arrays, so they mustn't
 * change them.
 */
export interface Area {
  id: string
  areaName: string
  areaLevel: string
  parentId: string
  children: Area[]
}

/** Some provinces with their cities and districts, enough to try a picker with three columns. */
const tree: Record<string, Record<string, string[]>> = {
  浙江省: {
    杭州市: ['西湖区', '拱墅区', '滨江区', '余杭区'],
    宁波市: ['海曙区', '鄞州区'],
    嘉兴市: ['南湖区', '秀洲区'],
  },
  江苏省: {
    南京市: ['玄武区', '鼓楼区', '江宁区'],
    苏州市: ['姑苏区', '吴中区'],
    无锡市: ['梁溪区', '滨湖区'],
  },
  广东省: {
    广州市: ['越秀区', '天河区', '番禺区'],
    深圳市: ['福田区', '南山区'],
    佛山市: ['禅城区', '顺德区'],
  },
  四川省: { 成都市: ['锦江区', '武侯区', '双流区'], 绵阳市: ['涪城区', '游仙区'] },
  上海市: { 上海市: ['黄浦区', '徐汇区', '浦东新区'] },
  北京市: { 北京市: ['东城区', '海淀区', '朝阳区'] },
  澳门特别行政区: {},
}

const makeArea = (
  id: string,
  areaName: string,
  areaLevel: string,
  parentId: string,
  children: Area[] = [],
): Area => ({
  id,
  areaName,
  areaLevel,
  parentId,
  children,
})

export const areas: Area[] = Object.entries(tree).map(([province, cities], provinceAt) => {
  // Ids come from positions, and a child's id extends its parent's: 江苏省 is 1001, 苏州市 100111 and
  // 吴中区 10011111. Inserting an entry before others renumbers those.
  const provinceId = String(1000 + provinceAt)
  const below = Object.entries(cities).map(([city, districts], cityAt) => {
    const cityId = `${provinceId}${10 + cityAt}`
    return makeArea(
      cityId,
      city,
      '2',
      provinceId,
      districts.map((district, at) => makeArea(`${cityId}${10 + at}`, district, '3', cityId)),
    )
  })
  return makeArea(provinceId, province, '1', '0', below)
})

export function areasBelow(parentId?: string): Area[] {
  if (!parentId || parentId === '0') return areas
  // Districts are left out as they have no children. Their ids, like unknown ones, give an empty
  // list.
  const all = areas.flatMap((province) => [province, ...province.children])
  return all.find(({ id }) => id === parentId)?.children ?? []
}
