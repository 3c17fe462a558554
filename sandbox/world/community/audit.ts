import { asText, type DataRecord } from '@/kit/data'
import { refuse } from '../../frame'

const words = ['代开发票', '刷单', '办证', '赌博', '飙车约赛']

/** Refuses forbidden words, unless the writer has asked for a person to look at it. */
export function audit({ artificial, ...texts }: DataRecord): void {
  if (Number(artificial) === 1) return
  const all = [texts.title, texts.content].map((text) => asText(text)).join(' ')
  const word = words.find((forbidden) => all.includes(forbidden))
  if (word) refuse(400, '内容违规', { info: '内容包含违禁信息', word, is_ai: 1 })
}
