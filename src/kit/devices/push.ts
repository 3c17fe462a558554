import { Emitter } from '@/kit/emitter'
import { WITH_STAND_INS } from '@/kit/standIns'
import { callDevice } from './callDevice'
import { showNotification } from './screens'
import { installation } from '@/kit/system/installation'
import { simulation } from './simulation'

export interface PushMessage {
  title: string
  content: string
  /** A record, or a record as JSON. */
  payload: unknown
}

const events = new Emitter<{ receive: [PushMessage]; click: [PushMessage] }>()

export const push = {
  /** "" without a push service. */
  clientId: (): Promise<string> => callDevice('push', () => (WITH_STAND_INS ? installation.deviceId : '')),

  on(kind: 'receive' | 'click', listener: (message: PushMessage) => void): () => void {
    return events.on(kind, listener)
  },

  /** Shows a local notification; tapping it emits "click". */
  notify(message: PushMessage): void {
    if (!WITH_STAND_INS || simulation.permissions.notifications !== 'granted') return
    void showNotification(message).then((isTapped) => {
      if (isTapped) events.emit('click', message)
    })
  },
}

/** Simulates a message from the push service. */
export function receivePush(message: PushMessage): void {
  events.emit('receive', message)
}
