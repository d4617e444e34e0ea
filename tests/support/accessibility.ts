/*
 * Runs axe inside the page and returns a line for each affected element, with the rule's id and
 * the element's HTML.
 */
import type { Page } from '@playwright/test'
import axe from 'axe-core'

/** The serious accessibility violations on the screen. */
export async function barriers(page: Page): Promise<string[]> {
  // A loaded axe stays until the document is replaced.
  if (!(await page.evaluate(() => 'axe' in window))) await page.evaluate(axe.source)
  return page.evaluate(async () => {
    const { violations } = await (window as unknown as { axe: typeof axe }).axe.run(document, {
      resultTypes: ['violations'],
    })
    return violations
      .filter(({ impact }) => impact === 'serious' || impact === 'critical')
      .flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html}`))
  })
}
