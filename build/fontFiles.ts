import { createHash } from 'node:crypto'
import type { Plugin } from 'vite'

const FONT = /url\("?data:font\/(woff2?);[^,]*?base64,([^)"]+)"?\)/g
/** Where Vant would look for it next: somebody else's host. */
const ELSEWHERE = /,\s*url\("?\/\/[^)]+\)\s*format\("woff"\)/g

/**
 * Vant's styles carry its icon font in themselves. As a file of its own it is only fetched by a page that draws one of
 * its icons, and not by every page that has a button.
 *
 * It can go when Vant brings the font as a file.
 */
export function fontFiles(): Plugin {
  return {
    name: 'font-files',
    enforce: 'post',
    generateBundle(_, bundle) {
      for (const styles of Object.values(bundle)) {
        if (styles.type !== 'asset' || !styles.fileName.endsWith('.css')) continue
        const text = String(styles.source).replace(ELSEWHERE, '')
        styles.source = text.replace(FONT, (_, type: string, font: string) => {
          const source = Buffer.from(font, 'base64')
          const name = `font-${createHash('sha256').update(source).digest('hex').slice(0, 8)}.${type}`
          this.emitFile({ type: 'asset', fileName: `assets/${name}`, source })
          return `url(${name})`
        })
      }
    },
  }
}
