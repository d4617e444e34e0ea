import { hash } from '../lib/hash'
import { id } from './ids'
import { portrait, type User } from './people'
import { learners } from './people/learners'
import { later, minutes, now } from './time'

/** A comment, or a reply below one. */
export interface Post {
  id: string
  author: string
  photo: string
  content: string
  time: string
  /** likes by people who aren't users of the demo */
  likes: number
  likedBy: Set<User>
  /** newest first, like the comments */
  replies: Post[]
  /** only for a reply: the comment that it belongs to, and the post that it answers */
  root?: Post
  answered?: Post
}

type Author = Pick<Post, 'author' | 'photo'>

/** The comments on one subject. */
export class Thread {
  readonly comments: Post[] = []
  private readonly byId = new Map<string, Post>()

  constructor(private readonly name: string) {}

  find = (postId?: string) => this.byId.get(postId ?? '')

  write({ author, photo }: Author, content: string, answered?: Post, time = now(), likes = 0): Post {
    const root = answered?.root ?? answered
    const post: Post = {
      id: id(`post${this.name}`, this.byId.size + 1),
      author,
      photo,
      content,
      time,
      likes,
      likedBy: new Set(),
      replies: [],
      root,
      answered,
    }
    this.byId.set(post.id, post)
    const beside = root?.replies ?? this.comments
    beside.unshift(post)
    return post
  }
}

export const asAuthor = ({ nickName, photo }: User): Author => ({ author: nickName, photo })

export const likesOfPost = ({ likes, likedBy }: Post) => likes + likedBy.size

/** Texts are combined from one part of each list, which gives many different ones. */
export interface Phrases {
  comments: readonly (readonly string[])[]
  replies: readonly string[]
}

const combined = (parts: Phrases['comments'], at: number) =>
  parts.reduce(
    ({ text, rest }, list) => ({
      text: text + list[rest % list.length],
      rest: Math.floor(rest / list.length) + (rest % list.length),
    }),
    { text: '', rest: at },
  ).text

const someone = (seed: string): Author => {
  const learner = learners[hash(seed, learners.length)]
  return { author: learner.nickName, photo: portrait(learner) }
}

const BETWEEN = 97

/** A thread with this many comments, and with this many replies to the latest ones. */
export function grownThread(name: string, phrases: Phrases, comments: number, replies: readonly number[]) {
  const thread = new Thread(name)
  for (let at = comments - 1; at >= 0; at--) {
    const time = minutes(-40 - at * BETWEEN)
    const seed = `${name}${at}`
    const root = thread.write(
      someone(seed),
      combined(phrases.comments, at),
      undefined,
      time,
      Math.max(0, hash(seed, 60) - 12),
    )
    let last = root
    for (let count = 0; count < (replies[at] ?? 0); count++) {
      const text = phrases.replies[(count + hash(seed, 7)) % phrases.replies.length]
      const answered = count % 3 === 2 ? last : root
      last = thread.write(someone(`${seed}${count}`), text, answered, later(time, 2 * count + 1), count % 4)
    }
  }
  return thread
}
