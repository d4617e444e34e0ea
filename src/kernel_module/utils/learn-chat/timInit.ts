/** The staff's messaging: the same client, whose conversations the staff's chat tab shows. */
import { TIM, tim, type ImConversation, type ImMessage } from '@/phone/messaging'
import { setStorage } from '@/phone/storage'
import { $store } from '../../store'
import { onSessionEnd } from '../../store/sessionEnd'
import { useConversationStore } from '../../store/timModules/conversation'
import { useUserProfileStore } from '../../store/timModules/userProfile'
import { currentUser } from '../../tools/calls/session'
import { loginOut, startChat } from './imSession'

export { TIM, tim }

/** What the chat tab has found out about a learner stays. */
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

async function handleReady(): Promise<void> {
  const { id = '', nickName: nick = '', photo: avatar = '' } = currentUser()
  setStorage('timInfo', { tmUserId: id })
  useUserProfileStore().updateMyInfo({ id, userID: id, nick, avatar })
  $store.global.setSdkReady(true)
  // Asked at once: this runs before the session itself knows that messaging is ready.
  commit((await tim.getConversationList()).data.conversationList)
}

const onReady = () => void handleReady().catch(() => {})
const onList = ({ data }: { data: ImConversation[] }) => commit(data)
const onMessages = ({ data }: { data: ImMessage[] }) =>
  useConversationStore().onMessageEvent({ name: 'onMessageReceived', data })

function listen(way: 'on' | 'off'): void {
  tim[way]('SDK_READY', onReady)
  tim[way]('CONVERSATION_LIST_UPDATED', onList)
  tim[way]('MESSAGE_RECEIVED', onMessages)
}

function end(): void {
  listen('off')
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
