import { createHash } from 'node:crypto'
import type { Plugin } from 'vite'

const FONT = /url\("?data:font\/(woff2?);[^,]*?base64,([^)"]+)"?\)/g
/** Vant's fallback source of the font, on somebody else's host. */
const ELSEWHERE = /,\s*url\("?\/\/[^)]+\)\s*format\("woff"\)/g

/**
 * Vant embeds its icon font in its styles. This moves the font to a file, which only pages with such an icon download.
 * Otherwise every page with a button would.
 *
 * Remove this once Vant ships the font as a file.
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
