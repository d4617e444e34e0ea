/*
 * Constants for this brand, with a static folder and `curVersion` unlike Tollan's.
 */
import type { Environment } from '../brand'

export const environment: Environment = {
  curVersion: 10062,
  versionName: '1.0.0',
  staticFolder: '/static/mobile',
  displayName: 'Vardel精华版',
}
