import { customerBrand } from '../brand'

export const brand = customerBrand({ appName: 'Tollan', defaultCode: 'tln', orgName: 'Tollan' })
