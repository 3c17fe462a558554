/** The home-screen widgets' side of the phone, as far as an app reaches it. */
export const androidWidgets = {
  /** Private preferences; values named in `secret` are encrypted with a key of the key store. */
  writePreferences(_file: string, _values: Record<string, string>, _options?: { secret?: string[] }): void {},
  readPreferences(_file: string): Record<string, string> {
    return {}
  },
  /** Calls a static operation of a provider class; throws when the class is missing. */
  callProvider(_className: string, _operation: string): void {},
  broadcast(_message: { action: string; className: string }): void {},
}

/** A native module of the iOS app, or undefined when it isn't there. */
export function iosModule(
  _name: string,
): Record<string, (argument: unknown, done: (answer: unknown) => void) => void> | undefined {
  return undefined
}
