/*
 * Sets only names and code, and keeps the platform's tabs and menu.
 */
import { customerBrand } from '../brand'

export const brand = customerBrand({ appName: 'Pellor网校', defaultCode: 'pelrjy', orgName: 'Pellor网校' })
