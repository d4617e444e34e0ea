/** A field of a type declaration, and its type. */
const FIELD = /^ *(\w+)\??: ([^,;\n]+)$/gm

/**
 * The names of fields that hold flags. One that is something else in another record says nothing by itself: there the type
 * alone keeps watch.
 */
export function flagFields(declarations: readonly string[]): string[] {
  const fields = declarations.flatMap((text) => [...text.matchAll(FIELD)])
  const named = (isFlag: boolean) =>
    new Set(fields.filter(([, , type]) => (type === 'Flag') === isFlag).map(([, name]) => name))
  const others = named(false)
  return [...named(true)].filter((name) => !others.has(name))
}

/**
 * What the type of a flag lets through: a condition takes "0" and "N" for yes, and `Number` makes nothing of "Y". A name
 * to which the file itself gives another meaning, as a variable or a prop, is left alone.
 */
export function handmadeReads(text: string, fields: readonly string[]): string[] {
  const without = (own: string) =>
    fields.filter((name) => !new RegExp(own.replaceAll('NAME', name)).test(text)).join('|') || '(?!)'
  const ofRecord = `(?:[\\w$]+(?:\\(\\))?[!?]?\\.)+(?:${without('\\bNAME\\??: boolean')})`
  const bare = `(?<![\\w$.])(?:${without('\\b(?:const|function) NAME\\b|\\bNAME\\??: boolean')})`
  const field = `(?:${ofRecord}|${bare})\\b(?![\\w:(]|\\??\\.)`
  const reads = [
    `(?:String\\(|Number\\(|Boolean\\(|!|if \\(|&& |\\|\\| |-if="|-show=")${field}`,
    `(?<![\\w$.])${field}\\s+(?:\\?(?!\\?)|&&|\\|\\||[!=]== ['\\d])`,
    `:class="{[^"]*: ${field}(?= }|,)`,
  ]
  return [...text.matchAll(new RegExp(reads.join('|'), 'g'))].map(([read]) => read)
}
