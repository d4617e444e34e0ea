import { createHash } from 'node:crypto'
import type { Plugin } from 'vite'

const INLINE_SCRIPT = /<script(?![^>]*\ssrc=)[^>]*>([\s\S]*?)<\/script>/g
const CHARSET = /<meta charset[^>]*>/i

/**
 * The page with the rule that scripts run from the app alone, those written into the page by their hash. WeChat's bridge
 * is the one script that comes from elsewhere. The messaging service's library writes its workers itself, and its login
 * hangs without a word where they may not run.
 */
function withPolicy(html: string, wechatBridge: string): string {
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
  ]
  const policy = rules.join('; ')
  // The policy holds for what stands behind it.
  return html.replace(
    CHARSET,
    (charset) => `${charset}\n    <meta http-equiv="Content-Security-Policy" content="${policy}" />`,
  )
}

/** Development does without: its hot reload writes scripts of its own into the page. */
export function contentPolicy(wechatBridge: string): Plugin {
  return {
    name: 'content-policy',
    apply: 'build',
    enforce: 'post',
    // The page is whole by now, with all scripts that other plugins write into it.
    generateBundle(_, bundle) {
      for (const file of Object.values(bundle))
        if (file.type === 'asset' && file.fileName.endsWith('.html'))
          file.source = withPolicy(String(file.source), wechatBridge)
    },
  }
}
