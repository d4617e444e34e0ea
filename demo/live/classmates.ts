/*
 * Adds a ready-made chat message to a lesson's group, at most one in each 20-second turn, and
 * delivers it to the connected phones. No timer runs here: each call compares the clock with the
 * last turn stored for that lesson.
 */
import { hash } from '../lib/hash'
import { kept } from '../lib/state'
import { add, groupNamed } from '../school/chats'
import { keepCopy } from '../school/chats/copies'
import { said } from '../school/chats/lessonTalk'
import { talkersIn } from '../school/liveLesson'
import type { School } from '../school/school'
import { now } from '../school/time'
import { roomOf } from './room'

/** Seconds between two messages. */
const PAUSE = 20

const lastTurn = kept((_school: School) => new Map<string, number>())

/** Makes classmates write in a live lesson's chat while somebody watches it. */
export function letClassmatesTalk(school: School, lessonId: string): void {
  const turn = Math.floor(Date.now() / 1000 / PAUSE)
  const chat = groupNamed(school, lessonId)
  if (!chat || lastTurn(school).get(lessonId) === turn) return
  // Stored before a speaker is chosen, so a lesson without talkers isn't tried again in this turn.
  lastTurn(school).set(lessonId, turn)

  const others = talkersIn(school, lessonId)
  // Without talkers, `hash` gives NaN, so `by` is undefined and nothing is sent.
  const by = others[hash(`${turn}`, others.length)]
  if (!by) return
  const messBody = said[turn % said.length]
  const record = {
    to: lessonId,
    messBody,
    userType: '2',
    sysType: 1,
    fromId: by.id,
    fromName: by.nickName,
    fromPhoto: by.photo,
  }
  keepCopy(school, lessonId, by, record)
  const message = add(chat, {
    id: `classmate-${lessonId}-${turn}`,
    from: by.id,
    sendTime: now(),
    direct: { type: 'TIMTextElem', payload: { text: JSON.stringify(record) } },
  })
  roomOf(school).deliver([{ chat, message }])
}
