/** Messaging for staff: the same client, plus the conversations for their chat tab. */
import { useThrottleFn } from '@vueuse/core'
import { TIM, tim, type ImConversation, type ImMessage } from '@/phone/messaging'
import { setStorage } from '@/phone/storage'
import { $store } from '../../store'
import { onSessionEnd } from '../../store/sessionEnd'
import { useConversationStore } from '../../store/timModules/conversation'
import { useUserProfileStore } from '../../store/timModules/userProfile'
import { currentUser, inSession } from '../../tools/calls/session'
import { loginOut, startChat } from './imSession'

export { TIM, tim }

/** Keep the profiles that the chat tab has completed with learners' details. */
function commit(conversations: ImConversation[]): void {
  const store = useConversationStore()
  const known = new Map(store.allConversation.map((one) => [one.conversationID, one.userProfile]))
  store.updateAllConversation(
    conversations.map((one) => ({
      ...one,
      userProfile: known.get(one.conversationID) ?? one.userProfile,
    })),
  )
}

let latest: ImConversation[] | undefined
/** Each message brings a new list. Formatting and storing hundreds of conversations for each would be slow. */
const commitLatest = useThrottleFn(() => latest && commit(latest), 1000, true)

function onList({ data }: { data: ImConversation[] }): void {
  latest = data
  void commitLatest()
}

async function handleReady(): Promise<void> {
  const { id = '', nickName: nick = '', photo: avatar = '' } = currentUser()
  setStorage('timInfo', { tmUserId: id })
  useUserProfileStore().updateMyInfo({ id, userID: id, nick, avatar })
  $store.global.setSdkReady(true)
  // Use the client directly: `getConversationList` in `groups.ts` isn't ready yet when this runs.
  const { data } = await inSession(tim.getConversationList())
  // Right after the login, the service is still loading them. CONVERSATION_LIST_UPDATED follows.
  if (data.conversationList.length) onList({ data: data.conversationList })
}

const onReady = () => void handleReady().catch(() => {})
const onMessages = ({ data }: { data: ImMessage[] }) =>
  useConversationStore().onMessageEvent({ name: 'onMessageReceived', data })

function listen(way: 'on' | 'off'): void {
  tim[way]('SDK_READY', onReady)
  tim[way]('CONVERSATION_LIST_UPDATED', onList)
  tim[way]('MESSAGE_RECEIVED', onMessages)
}

function end(): void {
  listen('off')
  latest = undefined
  $store.global.setSdkReady(false)
}

async function init(): Promise<void> {
  listen('on')
  // The start page may have signed in already.
  await ($store.user.imHasLogin ? handleReady() : startChat(currentUser().id ?? ''))
}

async function timLogout(): Promise<void> {
  end()
  loginOut()
  await $store.global.resetStore()
}

export const $timInit = { init, timLogout, destory: timLogout }

onSessionEnd(end)
