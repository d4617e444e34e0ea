/** What measures time: one after another, on a machine that has nothing else to do. */
import { defineConfig } from '@playwright/test'
import journeys from '../../playwright.config'

export default defineConfig(journeys, {
  testDir: '.',
  testIgnore: [],
  workers: 1,
  timeout: 180_000,
  reporter: 'list',
})
