/** What plain calls, early ones and transfers have in common. */

export type HttpHeaders = Record<string, string>

export interface HttpAnswer<T = unknown> {
  statusCode: number
  data: T
  header: HttpHeaders
}

export function asText(value: unknown): string {
  return typeof value === 'object' && value !== null ? JSON.stringify(value) : String(value ?? '')
}
