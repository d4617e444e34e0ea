/**
 * The messaging service's client. Nothing else of the app knows the service: another one can stand behind the same
 * names.
 */
import type { MessagingClient } from './client'
import { DemonstrationClient } from './demonstration'
import { HostedClient } from './hosted'
import { EVENT, TYPES } from './types'

export type { MessagingClient, MessagingOccurrence } from './client'
export * from './types'

/** The one client of this run of the app. A build brings one of the two along, and nothing of the other. */
export const tim: MessagingClient =
  import.meta.env.MODE === 'production' ? new HostedClient() : new DemonstrationClient()

interface Service {
  SDKAppID: number
  address: string
}

function create({ SDKAppID, address }: Service): MessagingClient {
  return Object.assign(tim, { appId: SDKAppID, address })
}

export const TIM = { create, EVENT, TYPES }
