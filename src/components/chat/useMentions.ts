export interface Mention {
  /** as in the text: "@苏听澜" */
  name: string
  userId: string
}

export interface Written {
  text: string
  mentions: Mention[]
}

/** Tracks who is mentioned in a text while the user types it. */
export function useMentions(written: Written) {
  let { length } = written.text

  /** Inserts the name after the "@" that was just typed. */
  function add({ userId, userName = '' }: { userId: string; userName?: string }) {
    written.text += `${userName} `
    length = written.text.length
    written.mentions.push({ userId, name: `@${userName}` })
  }

  /** Deleting the blank after a name deletes the whole name. */
  function dropLast() {
    const dropped = written.mentions.findLast(({ name }) => written.text.endsWith(name))
    if (!dropped) return
    written.text = written.text.slice(0, -dropped.name.length)
    written.mentions = written.mentions.filter((mention) => mention !== dropped)
  }

  /**
   * Call it after each key, also while the user composes Chinese characters, which are not in the text yet. Returns
   * true if the user has just typed "@".
   */
  function follow(): boolean {
    const before = length
    if (written.text.length < before) dropLast()
    length = written.text.length
    return length > before && written.text.endsWith('@')
  }

  /** Empties the field for the next text, and returns the mentions of this one. */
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
