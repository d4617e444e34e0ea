/** Which calls are meant. */
export interface Pattern {
  /** The pieces of the path; one that begins with ":" takes any value, a last "*" all that follows. */
  pieces: string[]
  /** Names that must stand in the query: some calls share one path and differ only there. */
  flags: string[]
}

/** Of a path as the catalogue has it: {braces} keep the place of an id, and after a last "/" anything may follow. */
export function patternOf(address: string): Pattern {
  const [path, query] = address.replace(/^[a-z]+:\/\/[^/]+/, '').split('?')
  const pieces = path
    .replace(/\{(\w+)\}/g, ':$1')
    .replace(/\/$/, '/*')
    .split('/')
    .filter(Boolean)
  return { pieces, flags: [...new URLSearchParams(query).keys()] }
}

/** Of a call. Between two slashes an id is missing. */
export const piecesOf = (path: string) => path.replace(/^\/|\/$/g, '').split('/')

export function fits({ pieces, flags }: Pattern, path: string, query: object): boolean {
  const given = piecesOf(path)
  return (
    (pieces.at(-1) === '*' ? pieces.length <= given.length + 1 : pieces.length === given.length) &&
    pieces.every((piece, at) => piece === '*' || piece[0] === ':' || piece === given[at]) &&
    flags.every((flag) => flag in query)
  )
}
