import { choose } from '@/kit/feedback'
import { t } from '@/kit/text'
import { envOptions, updateBaseUrlConfig } from '@/phone/core/http'
import { settings } from '@/phone/core/settings'

/** Whether every field holds the developer code, which only builds for testers are given. */
export function isDeveloperCode(...fields: string[]): boolean {
  const { developerCode } = settings
  return developerCode !== '' && fields.every((field) => field === developerCode)
}

export async function chooseEnvironment(): Promise<void> {
  const entries = envOptions.map(({ text }) => text)
  const chosen = await choose({ title: t('account.chooseEnvironment'), entries })
  const environment = envOptions[chosen ?? -1]
  if (environment) await updateBaseUrlConfig(environment.value)
}
