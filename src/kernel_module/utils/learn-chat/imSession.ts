/** The learner's connection to the messaging service. The app uses one client until it closes. */
import { bus } from '@/phone/bus'
import {
  TIM,
  type KickedOut,
  type MessagingClient,
  type MessagingEvent,
  type MessagingOccurrence,
  type NetState,
  type RevokedMessage,
} from '@/phone/messaging'
import { config } from '../../common/config'
import { $store } from '../../store'
import { onSessionEnd } from '../../store/sessionEnd'
import { log } from '../../tools/log'
import { inSession, sessionNumber } from '../../tools/calls/session'
import { dedupe } from '../../tools/dedupe'
import { genTestUserSig } from './generateTestUserSig'
import { handleMessageReceived } from './received'

export let imClient: MessagingClient | undefined
/** The client has been ready at least once. */
export let imReady = false
let isListening = false

function handleSdkReady(): void {
  $store.user.SET_IM_LOGIN(true)
  imReady = true
  bus.emit('SDK_READY')
}

/** After a reconnect, the service may not deliver what was missed, so the chats load it, as after a login. */
function handleNetState({ data }: MessagingOccurrence<NetState>): void {
  if (data.isConnected && $store.user.imHasLogin) bus.emit('SDK_READY')
}

/** The gateway may mark the message in its history a moment later (ms). */
const REVOKED_AFTER = 1000

function handleRevoked({ data }: MessagingOccurrence<RevokedMessage[]>): void {
  const tell = () =>
    data.forEach(({ conversationID, time }) => bus.emit(`messageRevoked-${conversationID}`, time))
  setTimeout(tell, REVOKED_AFTER)
}

/** Opening the next chat signs in again. */
const handleKickedOut = ({ data }: MessagingOccurrence<KickedOut>) =>
  $store.user.SET_IM_LOGIN(false, !data.isExpired)
const logImEvent = ({ name }: { name: string }) => log.info(`Tim-Log：${name}`)

const handlers: [MessagingEvent, (event: MessagingOccurrence<never>) => void][] = [
  ['SDK_READY', handleSdkReady],
  ['MESSAGE_RECEIVED', handleMessageReceived],
  ['MESSAGE_REVOKED', handleRevoked],
  ['CONVERSATION_LIST_UPDATED', () => bus.emit('CONVERSATION_LIST_UPDATED')],
  ['GROUP_SYSTEM_NOTICE_RECEIVED', logImEvent],
  ['PROFILE_UPDATED', logImEvent],
  ['BLACKLIST_UPDATED', logImEvent],
  ['ERROR', logImEvent],
  ['SDK_NOT_READY', logImEvent],
  ['KICKED_OUT', handleKickedOut],
  ['NET_STATE_CHANGE', handleNetState],
]

export function create(SDKAppID: number): void {
  imClient = TIM.create({ SDKAppID, address: config.imUrl })
  imClient.setLogLevel(1)
  if (isListening) return
  for (const [event, handler] of handlers) imClient.on(event, handler)
  isListening = true
}

async function signIn(userID: string) {
  const { sdkappid, userSig } = await inSession(genTestUserSig())
  create(sdkappid)
  try {
    const answer = await imClient!.login({ userID, userSig })
    log.info('Tim-Log：登录')
    return answer
  } catch (error) {
    log.warn('Tim-Log-Error：登录', (error as { code?: number }).code)
    throw error
  }
}

/**
 * Signs in. "SDK_READY" follows on the bus. Not needed while `$store.user.imHasLogin` is true. Simultaneous callers
 * share one login, because each login emits "SDK_READY".
 */
export const startChat = dedupe(signIn, (userID) => `${sessionNumber} ${userID}`)

export function destory(): void {
  for (const [event, handler] of handlers) imClient?.off(event, handler)
  isListening = false
}

export function loginOut(): void {
  if (!imClient) return
  $store.user.SET_IM_LOGIN(false)
  void imClient.logout()
  destory()
}

onSessionEnd(loginOut)
