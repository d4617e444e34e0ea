import type { Plugin } from 'vite'

/**
 * Keeps unused gateway paths out of the first screen. Vue compiles `globel.x` in a template to `unref(globel).x`, as an
 * import may be a ref. The bundler then can't tell which paths are used, and would include all 500.
 */
export const pathsInTemplates = (): Plugin => ({
  name: 'paths-in-templates',
  apply: 'build',
  transform: {
    filter: { id: /\.vue(\?|$)/, code: 'unref(globel)' },
    handler: (code) => ({ code: code.replaceAll(/\b_?unref\(globel\)/g, 'globel'), map: null }),
  },
})
