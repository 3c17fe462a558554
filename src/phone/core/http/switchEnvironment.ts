import { prompt, toast } from '@/kit/feedback'
import { phoneStorage } from '@/kit/storage'
import { asText } from '@/kit/data'
import { t } from '@/kit/text'
import { relaunch } from '../routes'
import { settings } from '../settings'
import { BASE_URL, ENV, envText, setEnvironment, setOpenApi } from './environment'
import { LOGIN_PAGE } from './session'

const COMMUNITY_ADDRESS = 'community_local_address'

/** Switches to the given environment. Without one, applies the stored environment at the app's start. */
export async function updateBaseUrlConfig(environment = '', quiet = false): Promise<void> {
  if (environment) setEnvironment(environment)
  if (environment && ENV !== 'prod') {
    if (await askOpenApi()) await relaunch(LOGIN_PAGE)
    return
  }

  if (ENV === 'test_local') setTimeout(askCommunityAddress, 1000)
  else phoneStorage.remove(COMMUNITY_ADDRESS)
  shareAiConfig()

  if (environment) {
    if (!quiet) toast(t('environment.switched', { name: envText() }))
    await relaunch(LOGIN_PAGE)
  }
}

/** Prompts until an address is entered; false if the prompt is dismissed. */
async function askOpenApi(): Promise<boolean> {
  const current = BASE_URL.openApi
  const answer = await prompt({
    title: t('environment.askAddress', { name: envText() }),
    content: t('environment.currentAddress', { address: current || t('environment.noAddress') }),
    single: true,
  })
  if (answer === undefined) return false
  const address = (answer.trim() || current).replace(/\/+$/, '')
  if (!address) return askOpenApi()
  setOpenApi(address.startsWith('http') ? address : `http://${address}`)
  return true
}

/** Prompts for the address of a developer's own community server. */
async function askCommunityAddress(): Promise<void> {
  const current = asText(phoneStorage.get(COMMUNITY_ADDRESS))
  const answer = await prompt({
    title: t('environment.askCommunity'),
    content: current
      ? t('environment.currentAddress', { address: current })
      : t('environment.communityExample', { address: 'http://192.168.1.10:5173/hybrid/html/cmty/' }),
    cancelText: t(current ? 'environment.keep' : 'btn.cancel'),
    confirmText: t('btn.set'),
  })
  if (answer !== undefined) phoneStorage.set(COMMUNITY_ADDRESS, answer.trim())
}

/** Stores the settings of the text-polishing service where the community reads them. */
function shareAiConfig(): void {
  phoneStorage.set('AI_CONFIG', {
    url: settings.aiPolishing,
    method: 'POST',
    headers: { 'Content-Type': 'application/json; charset=utf-8', 'X-Vezod-Auth': settings.aiAccess },
  })
}
