/*
 * Runs named commands against shared state: planned faults, a list of unanswered requests and one
 * mutable world. `run` picks the command and returns its result. Unknown command or situation
 * names go to `refuse` with a 404.
 */
import { asNumber, asText, type DataRecord } from '@/kit/data'
import { Faults, readFault } from './faults'
import { refuse, type Situations } from './frame'
import { World, type WorldOptions } from './world/world'

/** Lets tests and the panel control the stand-ins: `POST /sandbox/<name>` with a record. */
export class Controls {
  readonly faults = new Faults()
  /** Requests since the last reset that no stand-in answers. */
  unanswered: string[] = []
  /**
   * A reset puts a new object here, so read this field afresh instead of keeping a reference to
   * it.
   */
  world: World

  constructor(
    private readonly situations: Situations,
    private readonly start: WorldOptions,
  ) {
    this.world = new World(start)
  }

  run(name: string, data: DataRecord): unknown {
    switch (name) {
      case 'reset':
        return this.reset()
      case 'situation':
        return this.situation(asText(data.name))
      case 'situations':
        return Object.keys(this.situations)
      case 'next':
        return this.faults.plan(readFault(data))
      case 'clock':
        // An `advance` of 0 still takes this branch, and `now` is then ignored.
        if (data.advance !== undefined) return this.world.advance(asNumber(data.advance))
        // A numeric 0 is passed on as it is, but empty text becomes undefined.
        return this.world.setClock(typeof data.now === 'number' ? data.now : asText(data.now) || undefined)
      case 'config':
        return void Object.assign(this.world.settings, data)
      default:
        return refuse(404, `There is no control "${name}".`)
    }
  }

  reset(): void {
    this.faults.clear()
    this.unanswered = []
    this.world = new World(this.start)
  }

  situation(name: string): void {
    const change = this.situations[name]
    if (!change) return refuse(404, `Situations are: ${Object.keys(this.situations).join(', ')}`)
    change(this.world)
  }
}
