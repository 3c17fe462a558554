import { type EffectScope, getCurrentScope, onScopeDispose } from 'vue'

/** Something that closes and takes along what was started for it. */
export interface Owner {
  /** Runs when the owner closes. */
  atEnd(run: () => void): void
}

const setups = new WeakMap<EffectScope, Owner>()
let running: Owner | undefined

/** Called in a page's own setup: what the page starts there and in its hooks has one owner. */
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

/** The page, component or store whose setup or hook runs; nobody after an await and in event handlers. */
export function currentOwner(): object | undefined {
  const scope = getCurrentScope()
  return scope ? (setups.get(scope) ?? scope) : running
}

/** Ties a clean-up to the current owner; without one it never runs by itself. */
export function endWithOwner(run: () => void): void {
  if (getCurrentScope()) onScopeDispose(run)
  else running?.atEnd(run)
}
