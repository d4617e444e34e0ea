/** Speed tests. They run one after another, and need a machine that does nothing else. */
import { defineConfig } from '@playwright/test'
import journeys from '../../playwright.config'

export default defineConfig(journeys, {
  testDir: '.',
  testIgnore: [],
  workers: 1,
  timeout: 180_000,
  reporter: 'list',
})
