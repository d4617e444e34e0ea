export interface PushMessage {
  title: string
  content: string
  /** data from the backend for the app */
  payload: unknown
}
