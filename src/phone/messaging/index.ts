/** The client of the messaging service. The rest of the app doesn't know the service, so another one can replace it. */
import type { MessagingClient } from './client'
import { DemonstrationClient } from './demonstration'
import { HostedClient } from './hosted'
import { EVENT, TYPES } from './types'

export type { MessagingClient, MessagingOccurrence } from './client'
export * from './types'

/** The app's only client. A build contains only one of the two classes. */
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
