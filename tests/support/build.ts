import { execFile } from 'node:child_process'
import { promisify } from 'node:util'

/** Builds the app into its own folder. Several builds can run at the same time. */
export const buildApp = (folder: string, settings: NodeJS.Dict<string>, mode = 'production') =>
  promisify(execFile)(
    'node_modules/.bin/vite',
    ['build', '--mode', mode, '--outDir', folder, '--bypass-lock'],
    { env: { ...process.env, ...settings } },
  )
