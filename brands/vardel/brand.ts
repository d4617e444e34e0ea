export { platformBrand as brand } from '../brand'
