/*
 * Gets the signed settings that a page needs for WeChat's script, for one page URL. Both requests
 * end in `readSignature`, so callers get the same shape from either.
 */
import { readAll, type RecordOf, text } from '@/kit/fields'
import { dataOf, http } from '@/community/core/http'

const signatureFields = { appId: text, nonceStr: text, timestamp: text, signature: text }

/** The signature that WeChat requires before a page may use its script. */
export type WeixinSignature = RecordOf<typeof signatureFields>

const readSignature = (data: unknown): WeixinSignature => readAll(signatureFields, data)

export const getWeixinSignature = (url: string) =>
  http.post('/agapi/weixin/getWeixinSignature', { url }).then(dataOf(readSignature))

/**
 * This answer holds the fields one level deeper, under `signPackage`.
 */
export const getWeixinConfig = (url: string) =>
  http
    .post('/agapi/weixin/getWeixinConfig', { url })
    .then(dataOf(({ signPackage }) => readSignature(signPackage)))
