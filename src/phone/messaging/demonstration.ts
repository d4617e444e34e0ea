import { MessagingClient, randomName, type Credentials } from './client'
import { silence } from './errors'
import { Line, type Happening } from './line'
import { EVENT, type Calls, type ImProfile, type MessagingEvent } from './types'

interface Greeted {
  profile: ImProfile
  at: number
}

/** The client for the demonstration backend, which has a small messaging service of its own. */
export class DemonstrationClient extends MessagingClient {
  /** Distinguishes this phone from others of the same user. */
  private readonly device = randomName()
  private line?: Line
  /** The number of the last event received since the login; undefined until the login is accepted. */
  private at?: number

  protected enter({ userID, userSig }: Credentials): Promise<void> {
    return new Promise((resolve) => {
      const line = new Line({
        address: this.address,
        greeting: () => ({ appId: this.appId, userID, userSig, device: this.device, since: this.at }),
        greeted: (answer) => {
          const { profile, at } = answer as Greeted
          this.profile = profile
          this.emit('NET_STATE_CHANGE', { isConnected: true })
          if (this.at !== undefined) return
          this.at = at
          resolve()
          // Emit later, so that code awaiting the login gets the event, too.
          setTimeout(() => this.line === line && this.emit('SDK_READY'))
        },
        refused: (error) => (this.at === undefined ? this.leave(error) : this.kickedOut()),
        happened: (happening) => this.happened(happening),
      })
      this.line = line
    })
  }

  protected close(): void {
    const { line } = this
    this.line = undefined
    this.at = undefined
    line?.close()
  }

  protected async call<Name extends keyof Calls>(name: Name, ...[data]: Parameters<Calls[Name]>) {
    if (!this.line) throw silence('聊天尚未登录')
    return this.line.call<ReturnType<Calls[Name]>>(name, data)
  }

  private happened({ event, data, at }: Happening): void {
    // After a reconnect, missed events and new ones can overlap.
    if (at !== undefined && this.at !== undefined && at <= this.at) return
    this.at = at ?? this.at
    if (event === EVENT.KICKED_OUT) this.kickedOut()
    else this.emit(event as MessagingEvent, data)
  }

  private kickedOut(): void {
    this.leave(silence('已在其他设备登录'))
    this.emit('KICKED_OUT', { isExpired: false })
  }
}
