import { readdir } from 'node:fs/promises'
import { join } from 'node:path'
import { pathToFileURL } from 'node:url'
import type { Fields, Route } from './gateway'
import { fits, piecesOf } from './patterns'

const folder = join(import.meta.dirname, '../gateway')

/**
 * Loads the routes of every file in demo/gateway. If a file fails, `onError` gets the error and the others still work.
 */
export async function loadRoutes(onError: (error: Error) => void): Promise<Route[]> {
  const files = (await readdir(folder))
    .filter((name) => name.endsWith('.ts') && !name.endsWith('.test.ts'))
    .sort()
  const loaded = await Promise.all(
    files.map(async (file) => {
      try {
        const address = pathToFileURL(join(folder, file)).href
        const { default: routes } = (await import(/* @vite-ignore */ address)) as { default: Route[] }
        return routes.map((route) => ({ file, route }))
      } catch (error) {
        onError(new Error(`demo/gateway/${file} could not be loaded`, { cause: error }))
        return []
      }
    }),
  )
  const answeredIn = new Map<string, string>()
  return loaded.flat().flatMap(({ file, route }) => {
    const place = placeOf(route)
    const other = answeredIn.get(place)
    answeredIn.set(place, other ?? file)
    if (!other) return route
    onError(new Error(`${file}: ${other} answers "${route.name}" already`))
    return []
  })
}

/** Equal for two routes that match the same requests. */
const placeOf = ({ method, pieces, flags }: Route) =>
  [method, pieces.map((piece) => (piece[0] === ':' ? ':' : piece)).join('/'), ...flags].join(' ')

/** The most specific route: fixed parts of the path beat ids, from left to right, then more query parameters win. */
export function findRoute(
  routes: Route[],
  method: string,
  path: string,
  query: Fields,
): { route: Route; params: Fields } | undefined {
  const given = piecesOf(path)
  const fitting = routes.filter(
    (route) => (!route.method || route.method === method) && fits(route, path, query),
  )
  const route = fitting.sort((a, b) => rankOf(b).localeCompare(rankOf(a)))[0]
  if (!route) return undefined
  const named = route.pieces.flatMap((piece, at) =>
    piece[0] === ':' ? [[piece.slice(1), decode(given[at])]] : [],
  )
  return { route, params: Object.fromEntries(named) as Fields }
}

const rankOf = ({ pieces, flags, method }: Route) =>
  pieces.map((piece) => (piece === '*' ? 0 : piece[0] === ':' ? 1 : 2)).join('') +
  flags.length +
  (method ? 1 : 0)

function decode(piece: string): string {
  try {
    return decodeURIComponent(piece)
  } catch {
    return piece
  }
}
