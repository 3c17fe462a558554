import { shallowRef } from 'vue'
import { bus } from '@/kit/bus'
import { asRecord, asText } from '@/kit/data'
import { Cancelled, isCancelled } from '@/kit/failure'
import { alert, toast } from '@/kit/feedback'
import { onLoad } from '@/kit/pages'
import { settle, useAction, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import type { QuickOperate } from '../useQuickLogin'
import { bindAccount, getSocialTypes, unbindAccount } from './api'

declare module '@/kit/bus' {
  interface BusEvents {
    /** Another account was bound or unbound, or may have been, perhaps after its page has closed. */
    bindingsChanged: []
  }
}

/** The sign-in's code for a WeChat that is too old. */
const OUTDATED_APP = '-1002'

/** Which other accounts the rider has bound, and the switches that bind and unbind them. */
export function useBindings() {
  const bound = useRecord(getSocialTypes, { quiet: true })
  const pending = shallowRef<{ entry: QuickOperate; isOn: boolean }>()

  /** False until the first answer or failure, which counts as nothing bound. */
  const isKnown = (): boolean => bound.data !== undefined || bound.failure !== undefined
  const isBound = (entry: QuickOperate): boolean =>
    pending.value?.entry === entry ? pending.value.isOn : (bound.data ?? []).includes(entry.socialType)

  const setBound = useAction(async (entry: QuickOperate, isOn: boolean) => {
    pending.value = { entry, isOn }
    try {
      const message = await settle({
        name: `bind:${entry.fieldCode}:${isOn}`,
        send: () => (isOn ? bind(entry) : unbindAccount(entry.fieldCode)),
        isDone: async () => (await getSocialTypes()).includes(entry.socialType) === isOn,
      })
      const others = (bound.data ?? []).filter((type) => type !== entry.socialType)
      bound.data = isOn ? [...others, entry.socialType] : others
      if (message) toast({ text: message, duration: 2000 })
    } finally {
      pending.value = undefined
      // A request whose response was lost may still have taken effect.
      bus.emit('bindingsChanged')
    }
  })

  bus.on('bindingsChanged', () => bound.reload())
  onLoad(() => bound.reload())

  return { isKnown, isBound, setBound }
}

async function bind({ fieldCode, authorize }: QuickOperate): Promise<string> {
  const authorization = await authorize().catch((reason: unknown) => {
    if (isCancelled(reason)) throw reason
    if (asText(asRecord(reason).code) !== OUTDATED_APP) throw new Error(t('app.BindingFailed'))
    void alert(t('app.appTip80'))
    throw new Cancelled()
  })
  return bindAccount(fieldCode, authorization)
}
