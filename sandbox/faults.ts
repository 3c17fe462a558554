import type { ServerResponse } from 'node:http'
import { setTimeout as wait } from 'node:timers/promises'
import { asNumber, asText, type DataRecord, isRecord } from '@/kit/data'
import { refuse, reply, type Reply, type Situations } from './frame'
import { send, sendHalf } from './send'
import type { World } from './world/world'

const KINDS = ['refused', 'late', 'lost', 'cut', 'malformed', 'doubled', 'outOfOrder'] as const

/** A failure to inject into the next responses of a path. */
export interface Fault {
  path: string
  /**
   * refused: an error envelope; late: delayed by `ms`; lost: no response; cut: half a response; malformed: truncated
   * JSON; doubled: a list's rows come twice; outOfOrder: the path's next response overtakes this one.
   */
  fault?: (typeof KINDS)[number]
  ms?: number
  /** Replaces the whole response body. */
  body?: unknown
  /** How many responses it affects. Default: 1. */
  times?: number
}

export function readFault({ path, fault, ms, body, times }: DataRecord): Fault {
  const kind = KINDS.find((known) => known === fault)
  if (fault && !kind) return refuse(400, `Faults are: ${KINDS.join(', ')}`)
  return {
    path: asText(path),
    fault: kind,
    ms: ms === undefined ? ms : asNumber(ms),
    body,
    times: asNumber(times, 1),
  }
}

export class Faults {
  private planned: { fault: Fault; left: number }[] = []
  private held = new Map<string, () => void>()

  plan(fault: Fault): void {
    this.planned.push({ fault, left: fault.times ?? 1 })
  }

  clear(): void {
    this.planned = []
    for (const release of this.held.values()) release()
  }

  /** The fault for this request: the one planned for its path, or else that of the network situation. */
  take(path: string, { network }: World): Fault | undefined {
    const plan = this.planned.find(({ fault }) => fault.path === path)
    if (plan && --plan.left <= 0) this.planned.splice(this.planned.indexOf(plan), 1)
    if (plan) return plan.fault
    if (network === 'down') return { path, fault: 'lost' }
    return network === 'unsteady' ? { path, fault: 'late', ms: Math.random() * 2500 } : undefined
  }

  async deliver(
    path: string,
    fault: Fault | undefined,
    answer: Reply,
    response: ServerResponse,
  ): Promise<void> {
    const given = fault?.body === undefined ? answer : reply(fault.body)
    if (fault?.fault === 'lost') return void response.destroy()
    if (fault?.fault === 'cut') return sendHalf(given, response)
    if (fault?.fault === 'late') await wait(fault.ms ?? 3000)
    if (fault?.fault === 'outOfOrder') await this.hold(path, fault.ms ?? 5000)
    await send(fault ? corrupted(given, fault) : given, response)
    if (fault?.fault !== 'outOfOrder') this.held.get(path)?.()
  }

  /** Waits until the path's next response is sent, at most `limitMs`. */
  private hold(path: string, limitMs: number): Promise<void> {
    return new Promise((resolve) => {
      const release = () => {
        clearTimeout(timer)
        this.held.delete(path)
        resolve()
      }
      const timer = setTimeout(release, limitMs)
      this.held.set(path, release)
    })
  }
}

function corrupted(answer: Reply, { fault }: Fault): Reply {
  if (fault === 'malformed') {
    return reply(JSON.stringify(answer.body).slice(0, -1), { type: 'application/json' })
  }
  return fault === 'doubled' ? reply(doubled(answer.body), answer.options) : answer
}

function doubled(value: unknown): unknown {
  if (Array.isArray(value)) return [...value, ...value]
  if (!isRecord(value)) return value
  return Object.fromEntries(Object.entries(value).map(([key, held]) => [key, doubled(held)]))
}

export const situations: Situations = {
  'offline back-end': (world) => {
    world.network = 'down'
  },
  'answers late and out of order': (world) => {
    world.network = 'unsteady'
  },
}
