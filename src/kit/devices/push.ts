import { answer } from './answer'
import { showNotification } from './screens'
import { simulation } from './simulation'

export interface PushMessage {
  title: string
  content: string
  /** A record or JSON text of one. */
  payload: unknown
}

type Listener = (message: PushMessage) => void

const listeners = { receive: new Set<Listener>(), click: new Set<Listener>() }

export const push = {
  /** May be "". */
  clientId: (): Promise<string> => answer('push', () => simulation.deviceId),

  on(kind: 'receive' | 'click', listener: Listener): () => void {
    listeners[kind].add(listener)
    return () => listeners[kind].delete(listener)
  },

  /** Shows a message of the app's own at the top of the screen; a tap on it comes back as "click". */
  notify(message: PushMessage): void {
    if (simulation.permissions.notifications !== 'granted') return
    void showNotification(message).then((isTapped) => {
      if (isTapped) listeners.click.forEach((listener) => listener(message))
    })
  },
}

/** The push service delivers a message. */
export function receivePush(message: PushMessage): void {
  listeners.receive.forEach((listener) => listener(message))
}
