import { asText, type DataRecord } from '@/kit/data'
import { requestQuietly } from '@/phone/core/requestQuietly'
import { BaseUrl } from '@/phone/core/baseUrl'
import { rowsOf } from '@/phone/core/http'

/** A signed address that logs the rider in to the community and then opens `pageRoute`. */
export async function getAutoLoginUrl(pageRoute: string): Promise<string> {
  const { data } = await requestQuietly('POST_FORM', BaseUrl.getAutoLoginUrl, {
    dbredirect: `/#${pageRoute}`,
  })
  return asText(data)
}

/** Which board the community preselects when a rider publishes from a channel. */
export interface PublishFidConfigItem {
  channel_id: string
  fid: string
  fname: string
}

/** The dictionary joins channel and board: "12-345". */
function readPublishFid({ distvalue, distname }: DataRecord): PublishFidConfigItem {
  const [channel_id = '', fid = ''] = asText(distvalue).split('-')
  return { channel_id, fid, fname: asText(distname) }
}

export async function getPublishFidConfig(): Promise<PublishFidConfigItem[]> {
  const response = await requestQuietly('GET', BaseUrl.queryDicOptions, { distCode: 'COLUMN_PLATE_MAP' })
  return rowsOf(readPublishFid)(response).filter((item) => item.channel_id)
}
