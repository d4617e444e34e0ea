import { readdir } from 'node:fs/promises'
import { join } from 'node:path'
import { pathToFileURL } from 'node:url'
import type { Fields, Route } from './gateway'

const folder = join(import.meta.dirname, '../gateway')

/** The answers of every file in demo/gateway. A file that fails is reported to `onError`, the others still answer. */
export async function loadRoutes(onError: (error: Error) => void): Promise<Route[]> {
  const files = (await readdir(folder))
    .filter((name) => name.endsWith('.ts') && !name.endsWith('.test.ts'))
    .sort()
  const routes: Route[] = []
  const places = new Map<string, string>()
  for (const file of files) {
    try {
      const module = (await import(/* @vite-ignore */ pathToFileURL(join(folder, file)).href)) as {
        default: Route[]
      }
      for (const route of module.default) {
        const place = [
          route.method,
          route.pieces.map((piece) => (piece[0] === ':' ? ':' : piece)).join('/'),
          ...route.flags,
        ].join(' ')
        const other = places.get(place)
        if (other) onError(new Error(`${file}: ${other} answers "${route.name}" already`))
        else routes.push(route)
        places.set(place, other ?? file)
      }
    } catch (error) {
      onError(new Error(`demo/gateway/${file} could not be loaded`, { cause: error }))
    }
  }
  return routes
}

/** The route that fits best: fixed pieces before ids from the left, then the one that asks for more of the query. */
export function findRoute(
  routes: Route[],
  method: string,
  path: string,
  query: Fields,
): { route: Route; params: Fields } | undefined {
  const given = path.split('/').filter(Boolean)
  const fitting = routes.filter(
    ({ method: wanted, pieces, flags }) =>
      (!wanted || wanted === method) &&
      (pieces.at(-1) === '*' ? pieces.length <= given.length + 1 : pieces.length === given.length) &&
      pieces.every((piece, at) => piece === '*' || piece[0] === ':' || piece === given[at]) &&
      flags.every((flag) => flag in query),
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
