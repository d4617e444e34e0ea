/*
 * Plain constants, typed as `Environment` so that the compiler checks the fields.
 */
import type { Environment } from '../brand'

export const environment: Environment = {
  curVersion: 1,
  versionName: '1.0.0',
  staticFolder: '/static/wap',
  displayName: 'Tollan',
}
