/**
 * The messaging service's client. Nothing else of the app knows the service: another one can stand behind the same
 * names.
 */
import { MessagingClient } from './client'
import { EVENT, TYPES } from './types'

export type { MessagingClient, MessagingOccurrence } from './client'
export * from './types'

/** The one client of this run of the app. */
export const tim = new MessagingClient()

interface Service {
  SDKAppID: number
  address: string
}

function create({ SDKAppID, address }: Service): MessagingClient {
  return Object.assign(tim, { appId: SDKAppID, address })
}

export const TIM = { create, EVENT, TYPES }
