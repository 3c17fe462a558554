import { Emitter } from '@/kit/emitter'
import { answer } from './answer'
import { showNotification } from './screens'
import { simulation } from './simulation'

export interface PushMessage {
  title: string
  content: string
  /** A record or JSON text of one. */
  payload: unknown
}

const events = new Emitter<{ receive: [PushMessage]; click: [PushMessage] }>()

export const push = {
  /** May be "". */
  clientId: (): Promise<string> => answer('push', () => simulation.deviceId),

  on(kind: 'receive' | 'click', listener: (message: PushMessage) => void): () => void {
    return events.on(kind, listener)
  },

  /** Shows a message of the app's own at the top of the screen; a tap on it comes back as "click". */
  notify(message: PushMessage): void {
    if (simulation.permissions.notifications !== 'granted') return
    void showNotification(message).then((isTapped) => {
      if (isTapped) events.emit('click', message)
    })
  },
}

/** The push service delivers a message. */
export function receivePush(message: PushMessage): void {
  events.emit('receive', message)
}
