import { customerBrand } from '../brand'

export const brand = customerBrand({ appName: 'Corvin教育', defaultCode: 'corvin', orgName: 'Corvin教育' })
