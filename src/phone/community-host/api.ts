import { asText } from '@/kit/data'
import { BaseUrl } from '@/phone/core/baseUrl'
import { request } from '@/phone/core/http'

/** The community's address with the rider's signed login, which goes on to the given route. */
export async function getAutoLoginUrl(pageRoute: string): Promise<string> {
  const { data } = await request({
    url: BaseUrl.getAutoLoginUrl,
    method: 'POST_FORM',
    showLoading: false,
    data: { dbredirect: `/#${pageRoute}` },
  })
  return asText(data)
}
