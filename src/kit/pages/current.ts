import { type EffectScope, getCurrentScope, onScopeDispose } from 'vue'

/** Owns listeners and timers, which are cleaned up when it closes. */
export interface Owner {
  /** Runs when the owner closes. */
  atEnd(run: () => void): void
}

const setups = new WeakMap<EffectScope, Owner>()
let running: Owner | undefined

/** Makes the page the owner of what its setup starts, as it is of what its hooks start. */
export function ownSetup(owner: Owner): void {
  const scope = getCurrentScope()
  if (scope) setups.set(scope, owner)
}

/** Runs a page's hook so that what it starts ends with the page. */
export function runFor<Result>(owner: Owner | undefined, run: () => Result): Result {
  const before = running
  running = owner
  try {
    return run()
  } finally {
    running = before
  }
}

/** The page, component or store whose setup or hook is running. Undefined after an await and in event handlers. */
export function currentOwner(): object | undefined {
  const scope = getCurrentScope()
  return scope ? (setups.get(scope) ?? scope) : running
}

/** Runs a clean-up when the current owner ends; without an owner it never runs. */
export function endWithOwner(run: () => void): void {
  if (getCurrentScope()) onScopeDispose(run)
  else running?.atEnd(run)
}
