import { createHash } from 'node:crypto'
import type { Plugin } from 'vite'

const INLINE_SCRIPT = /<script(?![^>]*\ssrc=)[^>]*>([\s\S]*?)<\/script>/g
const CHARSET = /<meta charset[^>]*>/i

/**
 * Adds a Content Security Policy that allows the app's own scripts (inline ones by hash) and WeChat's bridge. The
 * messaging library creates its workers from blobs: without `worker-src blob:` its login hangs and reports no error.
 */
function withPolicy(html: string, wechatBridge: string, isRelease: boolean): string {
  const hashes = Array.from(
    html.matchAll(INLINE_SCRIPT),
    ([, code]) => `'sha256-${createHash('sha256').update(code).digest('base64')}'`,
  )
  const elsewhere = URL.canParse(wechatBridge) ? [new URL(wechatBridge).origin] : []
  const scripts = ["'self'", ...hashes, ...elsewhere].join(' ')
  const rules = [
    `script-src ${scripts}`,
    "worker-src 'self' blob:",
    "object-src 'none'",
    "base-uri 'none'",
    "form-action 'none'",
    // The school's records may still have http:// addresses, which `fetch` refuses in a page with HTTPS. The demonstration
    // itself runs without HTTPS in local networks.
    ...(isRelease ? ['upgrade-insecure-requests'] : []),
  ]
  const policy = rules.join('; ')
  // A policy in a `<meta>` tag only applies to what follows it.
  return html.replace(
    CHARSET,
    (charset) => `${charset}\n    <meta http-equiv="Content-Security-Policy" content="${policy}" />`,
  )
}

/** For builds only: the development server adds inline scripts of its own. */
export function contentPolicy(wechatBridge: string, isRelease: boolean): Plugin {
  return {
    name: 'content-policy',
    apply: 'build',
    enforce: 'post',
    // Runs last, after the other plugins have added their inline scripts.
    generateBundle(_, bundle) {
      for (const file of Object.values(bundle))
        if (file.type === 'asset' && file.fileName.endsWith('.html'))
          file.source = withPolicy(String(file.source), wechatBridge, isRelease)
    },
  }
}
