/** Replaces the hosted messaging service, which tests can't reach. A release's own library talks to it. */
import { once } from 'node:events'
import type { AddressInfo } from 'node:net'
import { type WebSocket, WebSocketServer } from 'ws'

type Fields = Record<string, unknown>

interface Frame {
  head: { servcmd: string; seq: number; identifier?: string; a2?: string }
  body: Fields
}

/** Fields of all responses. The last four end the lists that the library loads page by page. */
const DONE = {
  ActionStatus: 'OK',
  ErrorCode: 0,
  ErrorInfo: '',
  CompleteFlag: 1,
  StartIndex: 0,
  SyncFlag: 2,
  GroupIdList: [],
}

const now = () => Math.floor(Date.now() / 1000)

/** Every group exists, and everybody may join. */
const groupInfo = ({ GroupIdList }: Fields) => ({
  GroupInfo: (GroupIdList as string[]).map((GroupId) => ({ GroupId, Type: 'Public', ErrorCode: 0 })),
})

const say = (phone: WebSocket, servcmd: string, body: Fields, seq = 0) =>
  phone.send(Buffer.from(JSON.stringify({ head: { servcmd, seq }, body })))

const push = (phone: WebSocket, event: Fields) =>
  say(phone, 'im_open_push.msg_push', { EventArray: [event], NeedAck: 0 })

export class MessagingService {
  address = ''
  /** All requests, as text. */
  readonly heard: string[] = []
  private readonly phones = new Map<string, WebSocket>()
  private readonly messages: Fields[] = []
  /** The next message arrives, but its sender gets no response. */
  losesResponse = false

  /** Returns a function that ends the service. */
  async start(): Promise<() => void> {
    const server = new WebSocketServer({ port: 0, host: '127.0.0.1' })
    server.on('connection', (phone) => phone.on('message', (frame) => this.answer(phone, String(frame))))
    await once(server, 'listening')
    this.address = `ws://127.0.0.1:${(server.address() as AddressInfo).port}`
    return () => {
      for (const phone of server.clients) phone.terminate()
      server.close()
    }
  }

  /** Delivers a message of a group to all phones, except those of its sender. */
  deliver(group: string, sender: string, Text: string, CloudCustomData = ''): Fields {
    const message = {
      GroupId: group,
      ToGroupId: group,
      From_Account: sender,
      MsgSeq: this.messages.length + 1,
      MsgRandom: this.messages.length + 1,
      MsgTimeStamp: now(),
      MsgBody: [{ MsgType: 'TIMTextElem', MsgContent: { Text } }],
      GroupInfo: { GroupId: group, GroupType: 'Public' },
      CloudCustomData,
    }
    this.messages.push(message)
    for (const [user, phone] of this.phones)
      if (user !== sender) push(phone, { Event: 3, GroupMsgArray: [message] })
    return { MsgSeq: message.MsgSeq, MsgTime: message.MsgTimeStamp }
  }

  /** Signs the user out, as the school's backend can. */
  endSession(user: string): void {
    push(this.phones.get(user)!, {
      Event: 10,
      C2cNotifyMsgArray: [{ KickoutMsgNotify: { KickType: 3, NewInstInfo: {} } }],
    })
  }

  private answer(phone: WebSocket, text: string): void {
    this.heard.push(text)
    const { head, body } = JSON.parse(text) as Frame
    const name = head.servcmd.split('.').at(-1)!
    // After the login, phones name their user by the key that they got then.
    const user = head.identifier || head.a2 || ''
    if (name === 'wslogin') this.phones.set(user, phone)
    const answer = { ...DONE, ...this.answers[name]?.(body, user) }
    if (name === 'send_group_msg' && this.losesResponse) this.losesResponse = false
    else say(phone, head.servcmd, answer, head.seq)
  }

  private readonly answers: Record<string, ((body: Fields, user: string) => Fields) | undefined> = {
    wslogin: (_body, user) => ({ TinyId: user, A2Key: user, HelloInterval: 120, TimeStamp: now() }),
    get_group_public_info: groupInfo,
    get_group_self_member_info: groupInfo,
    apply_join_group: () => ({ JoinedStatus: 'JoinedSuccess' }),
    send_group_msg: ({ GroupId, MsgBody, CloudCustomData }, user) => {
      const [{ MsgContent }] = MsgBody as { MsgContent: { Text: string } }[]
      return this.deliver(String(GroupId), user, MsgContent.Text, String(CloudCustomData))
    },
    group_msg_get: ({ GroupId, ReqMsgSeq, ReqMsgNumber }) => ({
      GroupId,
      RspMsgList: this.messages
        .filter((message) => message.GroupId === GroupId && Number(message.MsgSeq) <= Number(ReqMsgSeq))
        .slice(-Number(ReqMsgNumber))
        .toReversed(),
    }),
  }
}
