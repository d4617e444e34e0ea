/** Everything that pages need for messaging. */
export { create, destory, loginOut, startChat } from './imSession'
export { formatMessage } from './received'
export * from './groups'
export {
  announceInLesson,
  isWithService,
  postToLesson,
  sendActivityMessage,
  sendPlanClassMessage,
  sendSeekMessage,
} from './sending'
