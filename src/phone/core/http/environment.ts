import { asText } from '@/kit/data'
import { phoneStorage } from '@/kit/storage'
import { t } from '@/kit/text'
import { settings } from '../settings'

/** The environments to choose from. */
export const envOptions = ['prod', 'test', 'test_local'].map((value) => ({
  value,
  get text() {
    return t(`environment.${value}`)
  },
}))

export let ENV = 'prod'
/** The saved user's field that holds the login token. */
export let userTokenStr = 'SHIRO_SESSION_ID'
export const BASE_URL = {
  openApi: settings.openApi,
  amapApi: settings.amapApi,
  onlinePreview: settings.onlinePreview,
}

/** The current environment's display name. */
export function envText(): string {
  return envOptions.find(({ value }) => value === ENV)?.text ?? ''
}

const addressKey = (): string => `DevBaseUrl_${ENV}_openApi`

function useStoredEnvironment(): void {
  ENV = asText(phoneStorage.get('ENV')) || 'prod'
  const isProd = ENV === 'prod'
  userTokenStr = isProd ? 'SHIRO_SESSION_ID' : 'SHIRO_SESSION_ID_EP'
  BASE_URL.openApi = isProd ? settings.openApi : asText(phoneStorage.get(addressKey()))
}

export function setEnvironment(environment: string): void {
  phoneStorage.set('ENV', environment)
  useStoredEnvironment()
}

/** Sets the back-end's address for the current environment; "prod" ignores it. */
export function setOpenApi(address: string): void {
  phoneStorage.set(addressKey(), address)
  useStoredEnvironment()
}

useStoredEnvironment()
