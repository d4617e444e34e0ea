/** Checks that tokens, passwords and identity numbers never appear in URLs, logs or analytics. */
import type { Page } from '@playwright/test'
import { globel } from '../../src/kernel_module/api/globel'

interface Arrived {
  path: string
  query: Record<string, unknown>
  headers: Record<string, string>
  body: Record<string, unknown>
}

const FIELDS = ['password', 'pass', 'pwd', 'stuIdNumber', 'idCard']

function secretsOf({ headers, query, body }: Arrived): string[] {
  const token = headers.authorization?.replace(/^Bearer |=+$/g, '')
  return [token, ...FIELDS.flatMap((field) => [query?.[field], body?.[field]])].filter(
    (value): value is string => typeof value === 'string' && value.length > 5,
  )
}

/** Records the page's URLs and console messages. The returned function lists those that contain secrets. */
export function watchForSecrets(page: Page) {
  const told: string[] = []
  page.on('framenavigated', (frame) => {
    if (frame === page.mainFrame()) told.push(`address ${decodeURIComponent(frame.url())}`)
  })
  page.on('console', (message) => told.push(`log ${message.text()}`))

  return (arrived: Arrived[]): string[] => {
    const secrets = [...new Set(arrived.flatMap(secretsOf))]
    const copies = arrived
      .filter(({ path }) => path === globel.insertBak)
      .map(({ body }) => `tracking ${JSON.stringify(body)}`)
    // Compare whole words: the digits of a password may be part of a phone number.
    const words = (text: string) => new Set(text.split(/["'\s=&:,?/\\]+/))
    return [...told, ...copies].filter((text) => {
      const inText = words(text)
      return secrets.some((secret) => inText.has(secret))
    })
  }
}
