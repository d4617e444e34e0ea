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
  const pieces = path.split('/').filter(Boolean)
  const fitting = routes.filter(
    (route) =>
      (!route.method || route.method === method) &&
      route.pieces.length === pieces.length &&
      route.pieces.every((piece, at) => piece[0] === ':' || piece === pieces[at]) &&
      route.flags.every((flag) => flag in query),
  )
  const rank = (route: Route) =>
    route.pieces.map((piece) => (piece[0] === ':' ? 0 : 1)).join('') +
    route.flags.length +
    (route.method ? 1 : 0)
  const [route] = fitting.sort((a, b) => (rank(a) < rank(b) ? 1 : -1))
  if (!route) return undefined
  const named = route.pieces.flatMap((piece, at) =>
    piece[0] === ':' ? [[piece.slice(1), decode(pieces[at])]] : [],
  )
  return { route, params: Object.fromEntries(named) as Fields }
}

function decode(piece: string): string {
  try {
    return decodeURIComponent(piece)
  } catch {
    return piece
  }
}
