/*
 * Passes this folder's brand to the shared builder for its agreement texts.
 */
import { customerAgreements } from '../agreements'
import { brand } from './brand'

export const agreementTexts = customerAgreements(brand)
