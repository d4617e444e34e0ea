/** Speed tests. They run one after another, and need a machine that does nothing else. */
import { defineConfig } from '@playwright/test'
import base from '../../playwright.config'

export default defineConfig(base, {
  testDir: '.',
  testIgnore: [],
  workers: 1,
  retries: 0,
  timeout: 180_000,
  reporter: 'list',
})
