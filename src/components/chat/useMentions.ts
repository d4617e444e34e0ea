import { ref, type Ref } from 'vue'

interface Mention {
  /** places of the "@" and of the blank behind the name */
  begin: number
  end: number
  userId: string
}

/** Who is mentioned in a text that is being typed: "@苏听澜 " goes with its last sign. */
export function useMentions(text: Ref<string>) {
  const mentions = ref<Mention[]>([])
  let length = 0

  /** Behind the "@" that has just been typed. */
  function add({ userId, userName }: { userId: string; userName: string }) {
    const begin = text.value.length - 1
    text.value += `${userName} `
    length = text.value.length
    mentions.value.push({ begin, end: length - 1, userId })
  }

  /** After each change of the text. True: an "@" has just been typed. */
  function follow(): boolean {
    const now = text.value.length
    const isShorter = now < length
    const hit =
      isShorter && now ? mentions.value.findLast(({ begin, end }) => begin <= now && now <= end) : undefined
    if (hit) {
      text.value = text.value.slice(0, hit.begin) + text.value.slice(hit.end)
      mentions.value = mentions.value.filter((mention) => mention !== hit)
    }
    length = text.value.length
    return !isShorter && text.value.endsWith('@')
  }

  /** What stood in the field goes out, and the next text begins without mentions. */
  function take(): Mention[] {
    const taken = text.value.includes('@') ? mentions.value : []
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
