/** Links and push notices can name any address: only those of web pages come back. */
export function webAddress(address: string): URL | undefined {
  try {
    const url = new URL(address)
    return /^https?:$/.test(url.protocol) ? url : undefined
  } catch {
    return undefined
  }
}
