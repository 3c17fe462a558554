import { WITH_STAND_INS } from '@/kit/standIns'

/** What needs a native shell. The simulated phone has it all; a shell sets what it supplies. */
export const supports = {
  /** The Bluetooth key. Without it, what the back-end can pass on to the vehicle still works. */
  key: WITH_STAND_INS,
  /** Sending firmware to the vehicle's display. */
  instrument: WITH_STAND_INS,
  dashcam: WITH_STAND_INS,
  projection: WITH_STAND_INS,
  push: WITH_STAND_INS,
  /** Knowing which apps are installed, and opening them. */
  apps: WITH_STAND_INS,
  /** Login with the accounts of other services. */
  accounts: WITH_STAND_INS,
  /** Sharing straight to an app. Without it there is the browser's share menu. */
  sharing: WITH_STAND_INS,
}
