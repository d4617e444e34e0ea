/*
 * Scans the text of stylesheets and components under `src` for literal font sizes and colours, and
 * fails with a list of each file and value found.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { expect, it } from 'vitest'

/** tokens.css defines the values, and the utility classes have some of their own. */
const FREE = /(tokens|namedLayout|namedShapes)\.css$/

const SIZE = /font-size:(?!\s*(?:var\(--size-|calc\([^;]*var\(--size-|inherit|1em))[^;]*/g
const COLOUR = /(?<=[:\s(,"'])(?:#[0-9a-f]{3,8}|(?:rgb|hsl)a?\([^)]*\))(?=[\s;,)"'])/gi

/**
 * Only what follows the last `</template>` is searched, so inline styles in markup don't count. A
 * CSS file has no such tag and stays whole.
 */
const styles = readdirSync('src', { recursive: true, encoding: 'utf8' })
  .filter((file) => /\.(vue|css)$/.test(file) && !FREE.test(file))
  .map((file) => [file, readFileSync(`src/${file}`, 'utf8').split('</template>').at(-1)!])

it.each([
  ['font sizes', SIZE],
  ['colours', COLOUR],
])('all %s are tokens', (_, pattern) => {
  const own = styles.flatMap(([file, text]) =>
    (text.match(pattern) ?? []).map((value) => `${file}: ${value}`),
  )
  expect(own).toEqual([])
})
