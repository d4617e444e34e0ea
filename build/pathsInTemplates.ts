import type { Plugin } from 'vite'

/**
 * A template that names a gateway path would bring all five hundred to the first screen: the compiler takes the
 * catalogue for something that may be a ref, and the build can't tell any more which of them are used.
 */
export const pathsInTemplates = (): Plugin => ({
  name: 'paths-in-templates',
  apply: 'build',
  transform: {
    filter: { id: /\.vue(\?|$)/, code: 'unref(globel)' },
    handler: (code) => ({ code: code.replaceAll(/\b_?unref\(globel\)/g, 'globel'), map: null }),
  },
})
