/** Links and push notifications can contain any address. Returns only those of web pages. */
export function webAddress(address: string, base?: string): URL | undefined {
  try {
    const url = new URL(address, base || undefined)
    return /^https?:$/.test(url.protocol) ? url : undefined
  } catch {
    return undefined
  }
}
