/*
 * Sets this brand's release number, static folder and icon name.
 */
import type { Environment } from '../brand'

export const environment: Environment = {
  curVersion: 10064,
  staticFolder: '/static/wap',
  displayName: 'Corvin教育',
}
