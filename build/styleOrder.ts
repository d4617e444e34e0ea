import type { Plugin } from 'vite'

type Bundle = Parameters<Extract<Plugin['generateBundle'], (...args: never[]) => unknown>>[1]

function* stylesOf(bundle: Bundle): Generator<[chunk: string, styles: Set<string>]> {
  for (const output of Object.values(bundle)) {
    if (output.type === 'chunk' && output.viteMetadata)
      yield [output.fileName, output.viteMetadata.importedCss]
  }
}

/**
 * Vite loads a chunk's own styles before the shared ones that it builds on, though the later ones win: a toast would
 * be as white as the pop-up it is made of. This puts the own ones last.
 *
 * It can go when a toast is dark without it.
 */
export function ownStylesLast(): Plugin[] {
  const own = new Map<string, string[]>()
  return [
    {
      name: 'own-styles',
      generateBundle(_, bundle) {
        for (const [chunk, styles] of stylesOf(bundle)) own.set(chunk, [...styles])
      },
    },
    {
      name: 'own-styles-last',
      enforce: 'post',
      generateBundle(_, bundle) {
        for (const [chunk, styles] of stylesOf(bundle)) {
          for (const style of own.get(chunk) ?? []) {
            styles.delete(style)
            styles.add(style)
          }
        }
      },
    },
  ]
}
