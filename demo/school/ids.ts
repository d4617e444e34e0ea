/** The platform's ids are long texts, past what a number can hold. The same name and count give the same id in every run. */
export function id(kind: string, count: number): string {
  let mark = 7
  for (const letter of kind) mark = (mark * 31 + letter.charCodeAt(0)) % 90_000_000
  return `17${mark + 10_000_000}${String(count).padStart(9, '0')}`
}
