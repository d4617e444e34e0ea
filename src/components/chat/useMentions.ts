import { ref, type Ref } from 'vue'

interface Mention {
  /** as it stands in the text: "@苏听澜" */
  name: string
  userId: string
}

/** Who is mentioned in a text that is being typed. */
export function useMentions(text: Ref<string>) {
  const mentions = ref<Mention[]>([])
  let length = 0

  /** Behind the "@" that has just been typed. */
  function add({ userId, userName }: { userId: string; userName: string }) {
    text.value += `${userName} `
    length = text.value.length
    mentions.value.push({ userId, name: `@${userName}` })
  }

  /** A name goes as a whole, with the blank behind it. */
  function dropLast() {
    const dropped = mentions.value.findLast(({ name }) => text.value.endsWith(name))
    if (!dropped) return
    text.value = text.value.slice(0, -dropped.name.length)
    mentions.value = mentions.value.filter((mention) => mention !== dropped)
  }

  /**
   * After each key, also while Chinese is being put together, whose letters are no part of the text yet. True: an "@" has
   * just been typed.
   */
  function follow(): boolean {
    const before = length
    if (text.value.length < before) dropLast()
    length = text.value.length
    return length > before && text.value.endsWith('@')
  }

  /** What stood in the field goes out, and the next text begins without mentions. */
  function take(): Mention[] {
    const taken = mentions.value.filter(({ name }) => text.value.includes(name))
    put('', [])
    return taken
  }

  function put(content: string, known: Mention[]) {
    text.value = content
    length = content.length
    mentions.value = known
  }

  return { add, follow, take, put }
}
