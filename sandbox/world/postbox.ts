import { MINUTE } from './time'
import { part, type World } from './world'

interface Code {
  to: string
  template: string
  code: string
  sentAt: number
}

/** Text messages and e-mails that the back-ends send: codes that a person has to type in. */
class Postbox {
  readonly sent: Code[] = []
  private readonly tickets = new Map<string, string>()
  private readonly random

  constructor(private readonly world: World) {
    this.random = world.random('codes')
  }

  /** A ticket allows one code to be sent. */
  ticket(template: string): string {
    const ticket = this.random.digits(16)
    this.tickets.set(ticket, template)
    return ticket
  }

  send(to: string, template: string, ticket: string): boolean {
    if (!to || this.tickets.get(ticket) !== template) return false
    this.tickets.delete(ticket)
    const code = this.random.digits(6)
    this.sent.push({ to, template, code, sentAt: this.world.now })
    if (!process.env.VITEST) console.log(`  Code for ${to}: ${code}`)
    return true
  }

  /** The newest code that was sent there; good for five minutes, and only for its purpose if one is named. */
  isRight(to: string, code: string, template?: string): boolean {
    const last = this.sent.findLast((entry) => entry.to === to)
    return (
      last?.code === code &&
      last.template === (template ?? last.template) &&
      this.world.now - last.sentAt < 5 * MINUTE
    )
  }
}

export const postbox = part((world) => new Postbox(world))
