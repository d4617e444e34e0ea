/** A field in a type declaration: `isStart?: Flag` */
const FIELD = /^ *(\w+)\??: ([^,;\n]+)$/gm

/**
 * The names of fields that are flags in every record. A name that also has another type, such as `state`, can't be checked
 * without knowing the record.
 */
export function flagFields(declarations: readonly string[]): string[] {
  const fields = declarations.flatMap((text) => [...text.matchAll(FIELD)])
  const named = (isFlag: boolean) =>
    new Set(fields.filter(([, , type]) => (type === 'Flag') === isFlag).map(([, name]) => name))
  const others = named(false)
  return [...named(true)].filter((name) => !others.has(name))
}
