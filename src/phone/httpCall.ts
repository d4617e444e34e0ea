/** Shared by plain requests, early requests and file transfers. */

export type HttpHeaders = Record<string, string>

export interface HttpAnswer<T = unknown> {
  statusCode: number
  data: T
  header: HttpHeaders
}

export function asText(value: unknown): string {
  return typeof value === 'object' && value !== null ? JSON.stringify(value) : String(value ?? '')
}
