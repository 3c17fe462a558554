import { createPinia, setActivePinia } from 'pinia'
import { openProtectedStorage } from '@/kit/storage/protected'
import { BaseUrl } from '@/phone/core/baseUrl'
import { appLogin } from '@/phone/core/http'
import { useLiveDataStore } from '@/phone/store/liveData'
import { usePollingStore } from '@/phone/store/polling'
import { useVehicleStore } from '@/phone/store/vehicle'

// Runs in the browser: the store alone, with a rider's vehicle in it.

const PASSES = 30

export async function logIn(login: { username: string; password: string }): Promise<void> {
  await openProtectedStorage()
  setActivePinia(createPinia())
  await appLogin(BaseUrl.pwdLogin, login)
  await useVehicleStore().getCurrCarInfo()
}

/** Milliseconds of script that one polling pass takes, its answers included. */
export async function timePass(): Promise<number> {
  const answers = await recordAnswers()
  let mileage = 0
  // Nothing is waited for, so what passes is the script's own time.
  window.fetch = async (url) => {
    const text = answers.get(String(url)) ?? '{}'
    const answer = new Response()
    answer.text = async () => text.replace(/("relTotalMileageTag":)\d+/, `$1${mileage++}`)
    return answer
  }
  // Riders have no log.
  console.info = () => {}
  const begun = performance.now()
  for (let pass = 0; pass < PASSES; pass++) {
    usePollingStore().loopGetData()
    await nextTask()
  }
  return (performance.now() - begun) / PASSES
}

/** Milliseconds until the vehicle of the last run is there. */
export function timeRestore(): number {
  setActivePinia(createPinia())
  const liveData = useLiveDataStore()
  const vehicle = useVehicleStore()
  const begun = performance.now()
  vehicle.initAppData()
  const time = performance.now() - begun
  if (!liveData.carRealTimeData.carUuid) throw new Error('No vehicle was restored.')
  return time
}

async function recordAnswers(): Promise<Map<string, string>> {
  const answers = new Map<string, string>()
  const send = window.fetch
  window.fetch = async (url, options) => {
    const answer = await send(url, options)
    answers.set(String(url), await answer.clone().text())
    return answer
  }
  usePollingStore().loopGetData()
  while (answers.size < 6) await new Promise((resolve) => setTimeout(resolve, 50))
  window.fetch = send
  return answers
}

function nextTask(): Promise<void> {
  const { port1, port2 } = new MessageChannel()
  return new Promise((resolve) => {
    port1.onmessage = () => resolve()
    port2.postMessage(undefined)
  })
}
