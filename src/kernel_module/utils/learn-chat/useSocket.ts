/** Messaging, as pages use it: one door to all of it. */
export { create, destory, loginOut, startChat } from './imSession'
export { formatMessage } from './received'
export * from './groups'
export { sendActivityMessage, sendPlanClassMessage, sendSeekMessage } from './sending'
