import type { Environment } from '../brand'

export const environment: Environment = {
  curVersion: 1,
  staticFolder: '/static/wap',
  displayName: 'Tollan',
}
