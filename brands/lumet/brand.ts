import { customerBrand } from '../brand'

export const brand = customerBrand({ appName: 'Vardel', defaultCode: 'lmtedu', orgName: 'Lumet教育' })
