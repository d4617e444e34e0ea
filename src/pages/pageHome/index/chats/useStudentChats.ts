import { computed, ref, watch } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { StudentContact } from '@/kernel_module/api/paths'
import { $store } from '@/kernel_module/store'
import { useConversationStore } from '@/kernel_module/store/timModules/conversation'
import { useLatest } from '@/kernel_module/tools/pages/latest'
import { $timInit } from '@/kernel_module/utils/learn-chat/timInit'
import type { ConversationRecord } from '@/kernel_module/utils/learn-chat/types'
import { useMessaging } from '@/kernel_module/utils/learn-chat/useMessaging'
import { inParts } from '@/kernel_module/utils/util'
import { setStorage } from '@/phone/storage'
import { onOnline } from '@/phone/timing'

const ADMINISTRATOR = 'C2Cadministrator'
/** The URL contains the ids, and many web servers refuse more than 8 KB. */
const IDS_PER_REQUEST = 100

/** `undefined` if the gateway has returned nothing. */
async function loadStudentsOf(ids: string[]): Promise<StudentContact[] | undefined> {
  const answers = await Promise.all(
    inParts(ids, IDS_PER_REQUEST).map((part) => getAction(globel.getStudentInfoByIds, { ids: part.join() })),
  )
  return answers.some(Boolean) ? answers.flatMap((answer) => answer ?? []) : undefined
}

/** The student's name and phone number replace those of the chat service. */
function profileOf(chat: ConversationRecord, { id, photo, telphone = '', oname, ...names }: StudentContact) {
  const nick = names.stuName || names.nickName || chat.userProfile?.nick || ''
  return {
    userID: id,
    nick,
    avatar: photo ?? '',
    gender: nick === telphone ? '' : telphone,
    selfSignature: oname,
  }
}

/** The chats with students. Until the gateway has said who is a student, the list contains all chats. */
export function useStudentChats() {
  const store = useConversationStore()
  const students = ref<Map<string, StudentContact>>()
  const begin = useLatest()

  const chats = computed(() =>
    store.allConversation.filter(
      ({ type, conversationID }) => type === 'C2C' && conversationID !== ADMINISTRATOR,
    ),
  )
  const idOf = ({ userProfile }: ConversationRecord) => userProfile?.userID ?? ''
  const ids = computed(() => chats.value.map(idOf).join())
  const list = computed(() => chats.value.filter((chat) => students.value?.has(idOf(chat)) ?? true))

  async function loadStudents() {
    if (!ids.value) return
    const isLatest = begin()
    const answer = await loadStudentsOf(ids.value.split(',')).catch(() => undefined)
    // An older response lacks students, and one that arrives after a logout must be ignored.
    if (!answer || !isLatest()) return
    setStorage('conversationIdName', answer)
    const found = new Map(answer.map((student) => [student.id, student]))
    students.value = found
    store.updateAllConversation(
      store.allConversation.map((chat) => {
        const student = chat.type === 'C2C' ? found.get(idOf(chat)) : undefined
        return student ? { ...chat, userProfile: profileOf(chat, student) } : chat
      }),
    )
  }
  // The chats load after the chat service has connected.
  watch(ids, loadStudents)
  onOnline(loadStudents)

  const enter = useMessaging(() => {}, $timInit.init)
  /** The chat service couldn't connect: the app started on a bad connection, or another phone has taken over. */
  const isSilent = ref(false)
  async function signIn() {
    isSilent.value = !(await enter())
  }
  const hasFailed = computed(() => isSilent.value && !$store.user.imHasLogin && !list.value.length)

  function refresh() {
    void signIn()
    return loadStudents()
  }

  return { list, hasFailed, refresh }
}
