import { Emitter } from '@/kit/emitter'
import { callDevice } from './callDevice'
import { showNotification } from './screens'
import { simulation } from './simulation'

export interface PushMessage {
  title: string
  content: string
  /** A record, or a record as JSON. */
  payload: unknown
}

const events = new Emitter<{ receive: [PushMessage]; click: [PushMessage] }>()

export const push = {
  /** May be "". */
  clientId: (): Promise<string> => callDevice('push', () => simulation.deviceId),

  on(kind: 'receive' | 'click', listener: (message: PushMessage) => void): () => void {
    return events.on(kind, listener)
  },

  /** Shows a local notification; tapping it emits "click". */
  notify(message: PushMessage): void {
    if (simulation.permissions.notifications !== 'granted') return
    void showNotification(message).then((isTapped) => {
      if (isTapped) events.emit('click', message)
    })
  },
}

/** Simulates a message from the push service. */
export function receivePush(message: PushMessage): void {
  events.emit('receive', message)
}
