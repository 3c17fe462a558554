import { shallowRef } from 'vue'
import { asRecords, asText, type DataRecord } from '@/kit/data'
import { failureText } from '@/kit/failure'
import { toast } from '@/kit/feedback'
import { ask } from '@/phone/core/ask'
import { BaseUrl } from '@/phone/core/baseUrl'

export type InputTip = ReturnType<typeof readInputTip>

function readInputTip({ id, name, district, address, location }: DataRecord) {
  return {
    id: asText(id),
    name: asText(name),
    district: asText(district),
    address: asText(address),
    /** "120.17,30.25", or "" for a tip without a point. */
    location: asText(location),
  }
}

/** Places for what is being typed. */
export function usePlaceSearch(key: string) {
  const resultList = shallowRef<InputTip[]>([])
  /** The text was looked up and nothing is left to show. */
  const isNothingFound = shallowRef(false)
  let latest = ''

  async function inputChange(keywords: string): Promise<void> {
    latest = keywords
    isNothingFound.value = false
    if (!keywords) {
      resultList.value = []
      return
    }
    try {
      const reply = await ask('GET', BaseUrl.amapDatasearch, { key, keywords, datatype: 'poi' })
      if (keywords !== latest) return
      const tips = asRecords(reply.tips).map(readInputTip)
      if (tips.length) resultList.value = tips.filter(({ location }) => location)
      isNothingFound.value = !resultList.value.length
    } catch (reason) {
      if (keywords === latest) toast({ text: failureText(reason), duration: 2000 })
    }
  }

  return { resultList, isNothingFound, inputChange }
}

/** The name in pieces, those that match the typed text marked. */
export function marking(name: string, typed: string): { text: string; isMatch: boolean }[] {
  if (!typed) return [{ text: name, isMatch: false }]
  const literal = typed.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')
  return name
    .split(new RegExp(`(${literal})`, 'i'))
    .map((text, index) => ({ text, isMatch: index % 2 === 1 }))
    .filter(({ text }) => text)
}
