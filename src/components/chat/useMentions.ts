export interface Mention {
  /** as it stands in the text: "@苏听澜" */
  name: string
  userId: string
}

export interface Written {
  text: string
  mentions: Mention[]
}

/** Who is mentioned in a text that is being typed. */
export function useMentions(written: Written) {
  let { length } = written.text

  /** Behind the "@" that has just been typed. */
  function add({ userId, userName }: { userId: string; userName: string }) {
    written.text += `${userName} `
    length = written.text.length
    written.mentions.push({ userId, name: `@${userName}` })
  }

  /** A name goes as a whole, with the blank behind it. */
  function dropLast() {
    const dropped = written.mentions.findLast(({ name }) => written.text.endsWith(name))
    if (!dropped) return
    written.text = written.text.slice(0, -dropped.name.length)
    written.mentions = written.mentions.filter((mention) => mention !== dropped)
  }

  /**
   * After each key, also while Chinese is being put together, whose letters are no part of the text yet. True: an "@" has
   * just been typed.
   */
  function follow(): boolean {
    const before = length
    if (written.text.length < before) dropLast()
    length = written.text.length
    return length > before && written.text.endsWith('@')
  }

  /** What stood in the field goes out, and the next text begins without mentions. */
  function take(): Mention[] {
    const taken = written.mentions.filter(({ name }) => written.text.includes(name))
    put('', [])
    return taken
  }

  function put(content: string, known: Mention[]) {
    Object.assign(written, { text: content, mentions: known })
    length = content.length
  }

  return { add, follow, take, put }
}
