import type { City } from '@/kernel_module/api/paths'

/** The first character of each letter in pinyin order. No syllable starts with I, U or V. */
const LETTERS = [...'ABCDEFGHJKLMNOPQRSTWXYZ']
const STARTS = [...'阿八嚓哒妸发旮哈讥咔垃妈拏噢妑七呥仨它穵夕丫帀']

/** Characters whose pronunciation in city names differs from the sort order. */
const OTHERWISE: Record<string, string> = { 长: 'C', 重: 'C', 厦: 'X' }

const order = new Intl.Collator('zh-CN')

function letterOf(name: string): string {
  const [first] = name
  if (!/\p{Script=Han}/u.test(first)) return '#'
  return OTHERWISE[first] ?? LETTERS[STARTS.findLastIndex((start) => order.compare(start, first) <= 0)] ?? '#'
}

/** A letter heading, or a city below it. */
export type CityRow = { letter: string } | { city: City; isFirst: boolean; isLast: boolean }

export const cityRows = (cities: readonly City[]): CityRow[] =>
  cities.map((city, at) => ({ city, isFirst: at === 0, isLast: at === cities.length - 1 }))

/** All cities, grouped by letter. Cities without a letter come last. */
export function rowsByLetter(cities: readonly City[]): CityRow[] {
  const groups = new Map([...LETTERS, '#'].map((letter): [string, City[]] => [letter, []]))
  const sorted = [...cities].sort((one, other) => order.compare(one.name, other.name))
  for (const city of sorted) groups.get(letterOf(city.name))?.push(city)
  return [...groups].flatMap(([letter, members]) =>
    members.length ? [{ letter }, ...cityRows(members)] : [],
  )
}
