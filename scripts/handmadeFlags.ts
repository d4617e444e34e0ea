/**
 * Finds mistakes that the type check allows: `if (sale.isStart)` takes "0" and "N" for yes, and `Number('Y')` is NaN.
 * Leaves out names that the file uses for something else, such as a variable or a boolean prop.
 */
export function handmadeReads(text: string, fields: readonly string[]): string[] {
  const without = (own: string) =>
    fields.filter((name) => !new RegExp(own.replaceAll('NAME', name)).test(text)).join('|') || '(?!)'
  // sale.isStart, sale.value?.isStart
  const ofRecord = `(?:[\\w$]+(?:\\(\\))?[!?]?\\.)+(?:${without('\\bNAME\\??: boolean')})`
  // isStart, as in ({ isStart }: Sale) => ...
  const bare = `(?<![\\w$.])(?:${without('\\b(?:const|function) NAME\\b|\\bNAME\\??: boolean')})`
  const field = `(?:${ofRecord}|${bare})\\b(?![\\w:(]|\\??\\.)`
  const reads = [
    // if (sale.isStart), !isStart, Number(sale.isStart), v-if="sale.isStart"
    `(?:String\\(|Number\\(|Boolean\\(|!|if \\(|&& |\\|\\| |-if="|-show=")${field}`,
    // sale.isStart ? 1 : 0, isStart === '1'
    `(?<![\\w$.])${field}\\s+(?:\\?(?!\\?)|&&|\\|\\||[!=]== ['\\d])`,
    // :class="{ open: sale.isStart }"
    `:class="{[^"]*: ${field}(?= }|,)`,
  ]
  return [...text.matchAll(new RegExp(reads.join('|'), 'g'))].map(([read]) => read)
}
