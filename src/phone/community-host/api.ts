import { asText } from '@/kit/data'
import { ask } from '@/phone/core/ask'
import { BaseUrl } from '@/phone/core/baseUrl'

/** The community's address with the rider's signed login, which goes on to the given route. */
export async function getAutoLoginUrl(pageRoute: string): Promise<string> {
  const { data } = await ask('POST_FORM', BaseUrl.getAutoLoginUrl, { dbredirect: `/#${pageRoute}` })
  return asText(data)
}
