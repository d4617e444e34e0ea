/** Which requests a route answers. */
export interface Pattern {
  /** The parts of the path. ":id" matches any value, and a final "*" matches all that follows. */
  pieces: string[]
  /** Query parameters that must be present: some endpoints have the same path and differ only there. */
  flags: string[]
}

/** For a path of the catalogue: {id} matches any value, and a final "/" matches everything below. */
export function patternOf(address: string): Pattern {
  const [path, query] = address.replace(/^[a-z]+:\/\/[^/]+/, '').split('?')
  const pieces = path
    .replace(/\{(\w+)\}/g, ':$1')
    .replace(/\/$/, '/*')
    .split('/')
    .filter(Boolean)
  return { pieces, flags: [...new URLSearchParams(query).keys()] }
}

/** For a request's path. An empty part means that an id is missing. */
export const piecesOf = (path: string) => path.replace(/^\/|\/$/g, '').split('/')

export function fits({ pieces, flags }: Pattern, path: string, query: object): boolean {
  const given = piecesOf(path)
  return (
    (pieces.at(-1) === '*' ? pieces.length <= given.length + 1 : pieces.length === given.length) &&
    pieces.every((piece, at) => piece === '*' || piece[0] === ':' || piece === given[at]) &&
    flags.every((flag) => flag in query)
  )
}
