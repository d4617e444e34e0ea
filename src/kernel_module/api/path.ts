declare const answer: unique symbol

/** A path of the gateway that knows what it answers. Types name the fields that the app reads, no more. */
export type Path<Answer = unknown> = string & { readonly [answer]: Answer }

export type AnswerOf<P> = P extends Path<infer Answer> ? Answer : unknown

type Id = string | number | undefined

/** One segment, whatever it holds: ids come from links. Dots alone would climb to another path, encoded or not. */
const segment = (id: Id = ''): string => (/^\.{1,2}$/.test(String(id)) ? '_' : encodeURIComponent(id))

/** The path with its ids: in the places that {braces} keep for them, the others at its end. */
export function withId<T>(path: Path<T>, ...ids: Id[]): Path<T> {
  const rest = [...ids]
  const filled = path.replace(/\{.*?\}/g, () => segment(rest.shift()))
  // One that is missing keeps its place: the next would be taken for it.
  return (rest.length ? [filled.replace(/\/$/, ''), ...rest.map(segment)].join('/') : filled) as Path<T>
}
