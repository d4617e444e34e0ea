import { parse } from 'node:path'
import type { Plugin } from 'vite'

/**
 * Joins small chunks that pages share. By itself the bundler makes one for every combination of pages that use the same
 * modules: a page then needs up to 131 files (median 25), and on a slow connection each of them takes a round trip. With
 * this plugin it is up to 24 (median 11).
 *
 * Remove this once the bundler does it: `tests/size.spec.ts` counts the files.
 */
const MOST_FILES = 20
/** One more file costs a phone about as much time as this many bytes. */
const FILE = 3000

export interface Module {
  importedIds: readonly string[]
  dynamicallyImportedIds: readonly string[]
  code: string | null
}
type Graph = (id: string) => Module

/**
 * A set of pages and other lazily loaded modules, with a bit for each. There are 300 of them, and the sets are compared a
 * million times.
 */
type Pages = bigint

interface File {
  modules: string[]
  bytes: number
  hasStyle: boolean
  /** Pages that can't start without it. */
  users: Pages
  /** The users, and pages that load it later. */
  takers: Pages
  needs: Set<File>
  /** Not to be joined with others, because it is mostly loaded by itself. */
  isApart: boolean
}

function count(pages: Pages): number {
  let bits = 0
  for (let rest = pages; rest; rest >>= 32n)
    for (let part = Number(BigInt.asUintN(32, rest)); part; part = (part & (part - 1)) >>> 0) bits += 1
  return bits
}

/** The first items, and all that `next` leads to from them. */
function reached<T>(first: Iterable<T>, next: (one: T) => Iterable<T>): Set<T> {
  const found = new Set(first)
  for (const one of found) for (const other of next(one)) found.add(other)
  return found
}

const allNeeded = (files: Iterable<File>) => reached(files, ({ needs }) => needs)

/** Which pages use each module that isn't part of the first screen. */
function findUsers(graph: Graph, entry: string) {
  const firstScreen = reached([entry], (id) => graph(id).importedIds)
  const isLater = (id: string) => !firstScreen.has(id)
  const withImports = (ids: Iterable<string>) =>
    reached(ids, (id) => graph(id).importedIds.filter((other) => isLater(other)))
  const fetchedBy = (ids: Iterable<string>) =>
    Array.from(ids).flatMap((id) => graph(id).dynamicallyImportedIds.filter((other) => isLater(other)))
  const pages = reached(fetchedBy(firstScreen), (page) => fetchedBy(withImports([page])))

  const users = new Map<string, Pages>()
  const takers = new Map<string, Pages>()
  for (const [at, page] of Array.from(pages).entries()) {
    const own = withImports([page])
    const add = (to: Map<string, Pages>, id: string) => to.set(id, (to.get(id) ?? 0n) | (1n << BigInt(at)))
    for (const id of own) add(users, id)
    for (const id of withImports([...own, ...fetchedBy(own)])) add(takers, id)
  }
  return { users, takers, pages, atStart: new Set(fetchedBy(firstScreen)) }
}

/** The files that the bundler would make by itself. */
function findShared(graph: Graph, entry: string): Set<File> {
  const { users, takers, pages, atStart } = findUsers(graph, entry)
  const files = new Map<string, File>()
  const fileOf = new Map<string, File>()
  for (const [id, by] of users) {
    if (count(by) < 2) continue
    const key = `${by} ${takers.get(id)}`
    const file = files.get(key) ?? {
      modules: [],
      bytes: 0,
      hasStyle: false,
      users: by,
      takers: takers.get(id)!,
      needs: new Set(),
      isApart: false,
    }
    files.set(key, file)
    fileOf.set(id, file)
    file.modules.push(id)
    file.bytes += graph(id).code?.length ?? 0
    file.isApart ||= atStart.has(id) || (pages.has(id) && count(file.takers) > 2 * count(by))
    file.hasStyle ||= /\.css|type=style/.test(id)
  }
  for (const [id, file] of fileOf)
    for (const other of graph(id).importedIds) {
      const needed = fileOf.get(other)
      if (needed && needed !== file) file.needs.add(needed)
    }
  return new Set(files.values())
}

/** Whether joining the two would make files that import each other. */
function wouldCircle(a: File, b: File): boolean {
  const isPast = (from: File, to: File) =>
    allNeeded(Array.from(from.needs).filter((file) => file !== to)).has(to)
  return isPast(a, b) || isPast(b, a)
}

const joined = (a: File, b: File): File => ({
  modules: [...a.modules, ...b.modules],
  bytes: a.bytes + b.bytes,
  hasStyle: a.hasStyle || b.hasStyle,
  users: a.users | b.users,
  takers: a.takers | b.takers,
  needs: new Set([...a.needs, ...b.needs].filter((file) => file !== a && file !== b)),
  isApart: false,
})

/** What a file costs all pages together. It counts twice for pages that can't start without it. */
const costOf = ({ users, takers, bytes }: Pick<File, 'users' | 'takers' | 'bytes'>) =>
  (count(users) + count(takers)) * (bytes + FILE)

/**
 * The additional cost if the two become one file: pages that need one of them then load both, and all files that either
 * of them needs.
 */
function lossOf(a: File, b: File): number {
  const one = joined(a, b)
  let loss = costOf(one) - costOf(a) - costOf(b)
  for (const { users, takers, bytes } of allNeeded(one.needs))
    loss += costOf({ users: one.users & ~users, takers: one.takers & ~takers, bytes })
  return loss
}

/** Joins the two files with the lowest additional cost for each page that uses both. Returns false if none can be joined. */
function joinCheapest(shared: Set<File>, candidates: File[]): boolean {
  let best: { a: File; b: File; price: number } | undefined
  for (const [at, a] of candidates.entries())
    for (const b of candidates.slice(0, at)) {
      const price = lossOf(a, b) / count(a.users & b.users)
      if (price < (best?.price ?? Infinity) && !wouldCircle(a, b)) best = { a, b, price }
    }
  if (!best) return false

  const { a, b } = best
  const one = joined(a, b)
  for (const file of [a, b]) shared.delete(file)
  for (const { needs } of shared) if ([needs.delete(a), needs.delete(b)].includes(true)) needs.add(one)
  for (const file of allNeeded(one.needs)) {
    file.users |= one.users
    file.takers |= one.takers
  }
  shared.add(one)
  return true
}

/** The shared files of the page that needs the most. One with styles counts as two. */
function fullest(shared: Set<File>): { files: File[]; count: number } {
  const counts: number[] = []
  for (const { users, hasStyle } of shared)
    for (const [at, bit] of Array.from(users.toString(2)).toReversed().entries())
      counts[at] = (counts[at] ?? 0) + (bit === '1' ? (hasStyle ? 2 : 1) : 0)
  const most = Math.max(0, ...counts)
  const page = 1n << BigInt(Math.max(0, counts.indexOf(most)))
  return { files: Array.from(shared).filter(({ users }) => users & page), count: most }
}

/** The modules of each shared file. */
export function planFiles(graph: Graph, entry: string): string[][] {
  const shared = findShared(graph, entry)
  for (;;) {
    const { files, count } = fullest(shared)
    if (
      count <= MOST_FILES ||
      !joinCheapest(
        shared,
        files.filter(({ isApart }) => !isApart),
      )
    )
      break
  }
  return Array.from(shared, ({ modules }) => modules)
}

export function sharedFiles(entry: string): Plugin {
  const names = new Map<string, string>()
  const groups = [
    { name: 'first-screen', tags: ['$initial' as const], priority: 1 },
    { name: (id: string) => names.get(id), debugName: 'shared', includeDependenciesRecursively: false },
  ]
  return {
    name: 'shared-files',
    apply: 'build',
    config: () => ({ build: { rolldownOptions: { output: { codeSplitting: { groups } } } } }),
    buildEnd() {
      const known = new Map<string, Module>()
      const graph = (id: string): Module => {
        const module = known.get(id)
        if (module) return module
        // Read each module once: it is slow, as the data comes from the bundler's native code.
        const { importedIds = [], dynamicallyImportedIds = [], code = '' } = this.getModuleInfo(id) ?? {}
        known.set(id, { importedIds, dynamicallyImportedIds, code })
        return known.get(id)!
      }
      for (const [at, modules] of planFiles(graph, entry).entries()) {
        // A file with a module that is also loaded by itself gets that module's name.
        const fetched = modules.find((id) => this.getModuleInfo(id)?.dynamicImporters.length)
        for (const id of modules) names.set(id, `${fetched ? parse(fetched).name : 'shared'}-${at}`)
      }
    },
  }
}
