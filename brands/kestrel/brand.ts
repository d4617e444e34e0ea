import { customerBrand } from '../brand'

export const brand = customerBrand({ appName: 'Oberin', defaultCode: 'obr', orgName: 'Oberin' })
