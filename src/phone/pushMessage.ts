export interface PushMessage {
  title: string
  content: string
  /** what the platform sent along for the app */
  payload: unknown
}
