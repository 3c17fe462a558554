import { hideLoading, showLoading, toast } from '@/kit/feedback'
import { onLoad } from '@/kit/pages'
import { showFailure, useAction, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { dataOf, getSettings, setProperty, UNSUPPORTED } from '../camera/api'
import { confirmOnCamera } from '../camera/confirmOnCamera'
import { forgetRecordings } from '../device/listing'
import { useDvrStore } from '../store'

/** The camera's settings. A change shows only once the camera has confirmed it. */
export function useCameraSettings() {
  const dvr = useDvrStore()
  const settings = useRecord(() => getSettings(dvr.serverUrl), { quiet: true })

  /** The camera may have changed them: those that can't be read again are unknown. */
  async function readAgain(): Promise<void> {
    await settings.reload()
    if (settings.failure !== undefined) settings.data = undefined
  }

  /** A failure may only mean that the response was lost. */
  function onFailure(reason: unknown): void {
    showFailure(reason)
    void readAgain()
  }

  async function send(key: string, value: string, busyText: string): Promise<void> {
    showLoading(busyText, { mask: true })
    const reply = await setProperty(key, value, dvr.serverUrl).finally(hideLoading)
    if (reply.code === UNSUPPORTED) throw new Error(t('dvr.settings.unsupported'))
    dataOf(reply, 'dvr.settings.failed')
  }

  const change = useAction(
    async (key: 'gsr' | 'loopRecord' | 'duration', value: string) => {
      if (settings.data?.[key] === value) return
      await send(key, value, t('dvr.settings.saving'))
      if (settings.data) settings.data[key] = value
      // What is being read since a failure may be from before.
      if (settings.isLoading) void readAgain()
    },
    { onFailure },
  )

  const wipe = useAction(
    async (key: 'sdFormat' | 'factoryReset') => {
      const text = (part: string): string => t(`dvr.${key}${part}`)
      const question = {
        title: text(''),
        content: text('.question'),
        confirmText: t('dvr.confirm'),
        danger: true,
      }
      if (!(await confirmOnCamera(question))) return

      // Whatever the response, the card may be empty afterwards, and the rider back at the list.
      await send(key, 'start', text('.busy')).finally(() => key === 'sdFormat' && forgetRecordings())
      toast({ text: text('.done'), icon: 'success' })
      await readAgain()
    },
    { onFailure },
  )

  onLoad(() => dvr.serverUrl && settings.reload())

  return { settings, change, wipe }
}
