import type { Plugin } from 'vite'

type Bundle = Parameters<Extract<Plugin['generateBundle'], (...args: never[]) => unknown>>[1]

function* stylesOf(bundle: Bundle): Generator<[chunk: string, styles: Set<string>]> {
  for (const output of Object.values(bundle)) {
    if (output.type === 'chunk' && output.viteMetadata)
      yield [output.fileName, output.viteMetadata.importedCss]
  }
}

/**
 * Loads a chunk's own styles after the shared ones that it overrides. Vite does it the other way round: a toast would be
 * as white as the popup that it is made of.
 *
 * Remove this when toasts are dark without it.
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
