import { WITH_STAND_INS } from '@/kit/standIns'
import { simulation } from './simulation'

/** Results come by callback, and some modules call it more than once. */
export type NativeMethod = (argument: unknown, done: (answer: unknown) => void) => void
export type NativeModule = Record<string, NativeMethod>

const modules = new Map<string, NativeModule>()

/** Registers a module of the native shell, or its stand-in. */
export function provideModule(name: string, methods: NativeModule): void {
  modules.set(name, methods)
}

export const moduleNames = (): string[] => [...modules.keys()]

/** A native module without the methods that this phone lacks; undefined when it isn't there at all. */
export function nativeModule(name: string): Partial<NativeModule> | undefined {
  const missingModules = WITH_STAND_INS ? simulation.missingModules : []
  if (missingModules.includes(name)) return undefined
  const methods = Object.entries(modules.get(name) ?? {})
  const present = methods.filter(([method]) => !missingModules.includes(`${name}.${method}`))
  return methods.length ? Object.fromEntries(present) : undefined
}
