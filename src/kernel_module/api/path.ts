declare const answer: unique symbol

/** A gateway path with the type of its response. The types only contain fields that the app reads. */
export type Path<Answer = unknown> = string & { readonly [answer]: Answer }

export type AnswerOf<P> = P extends Path<infer Answer> ? Answer : unknown

type Id = string | number | undefined

/** Encodes an id as one path segment, as ids may come from links. Even encoded, "." and ".." would change the path. */
const segment = (id: Id = ''): string => (/^\.{1,2}$/.test(String(id)) ? '_' : encodeURIComponent(id))

/** Fills ids into a path: first into its {braces}, the others at its end. */
export function withId<T>(path: Path<T>, ...ids: Id[]): Path<T> {
  const rest = [...ids]
  const filled = path.replace(/\{.*?\}/g, () => segment(rest.shift()))
  // A missing id keeps its place. Otherwise the next one would be taken for it.
  return (rest.length ? [filled.replace(/\/$/, ''), ...rest.map(segment)].join('/') : filled) as Path<T>
}
