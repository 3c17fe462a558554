import { choose } from '@/kit/feedback'
import { t } from '@/kit/text'
import { envOptions, updateBaseUrlConfig } from '@/phone/core/http'
import { settings } from '@/phone/core/settings'

/** Those who build the app type their code into every field; a production build doesn't know it. */
export function isDeveloperCode(...fields: string[]): boolean {
  const { developerCode } = settings
  return import.meta.env.DEV && developerCode !== '' && fields.every((field) => field === developerCode)
}

export async function chooseEnvironment(): Promise<void> {
  const entries = envOptions.map(({ text }) => text)
  const chosen = await choose({ title: t('account.chooseEnvironment'), entries })
  const environment = envOptions[chosen ?? -1]
  if (environment) await updateBaseUrlConfig(environment.value)
}
