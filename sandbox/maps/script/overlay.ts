/*
 * Gives everything on the map its click events and its tie to one map. Listeners are kept in a set
 * for each event name, so adding the same one twice still calls it once. Subclasses supply their
 * extent and inherit setMap, which moves them between maps.
 */
import type { Extent } from 'ol/extent'
import type * as Provider from '@/phone/map/provider'

/** An event emitter with the provider's interface. */
export class Events<Known> {
  private readonly listeners = new Map<keyof Known, Set<unknown>>()

  on<Name extends keyof Known>(name: Name, listener: (event: Known[Name]) => void): void {
    this.known(name).add(listener)
  }

  off<Name extends keyof Known>(name: Name, listener: (event: Known[Name]) => void): void {
    this.known(name).delete(listener)
  }

  emit<Name extends keyof Known>(name: Name, event: Known[Name]): void {
    // Loops over a copy, so a listener may add or remove listeners meanwhile.
    for (const listener of [...this.known(name)]) if (typeof listener === 'function') listener(event)
  }

  hears(name: keyof Known): boolean {
    return this.known(name).size > 0
  }

  private known(name: keyof Known): Set<unknown> {
    const listeners = this.listeners.get(name) ?? new Set()
    this.listeners.set(name, listeners)
    return listeners
  }
}

/** Anything that can be added to a map and removed again. */
export abstract class Overlay extends Events<{ click: Provider.Tap }> implements Provider.Overlay {
  private map: Provider.ProviderMap | null = null

  constructor(private readonly extData: unknown) {
    super()
  }

  getExtData(): unknown {
    return this.extData
  }

  setMap(map: Provider.ProviderMap | null): void {
    if (map === this.map) return
    const before = this.map
    // Stored before the calls below, so a nested setMap with the same map returns at once.
    this.map = map
    before?.remove(this)
    map?.add(this)
  }

  abstract extent(): Extent | undefined
}
