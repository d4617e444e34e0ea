export { platformAgreements as agreementTexts } from '../agreements'
