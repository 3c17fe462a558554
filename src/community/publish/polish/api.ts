import { asRecord, parseJson } from '@/kit/data'
import { record, text } from '@/kit/fields'
import { streamLines } from '@/kit/network/stream'
import { readPhoneText } from '@/kit/storage'
import { t } from '@/kit/text'
import { aiPolishing } from '@/community/core/appConfig'

const readAiConfig = record({
  url: text,
  method: text,
  headers: (value) =>
    Object.fromEntries(Object.entries(asRecord(value)).map(([name, given]) => [name, text(given)])),
  data: asRecord,
})

/** The phone app names the service. Outside it, the site's own settings do. */
function aiConfig() {
  const stored = readPhoneText('AI_CONFIG')
  if (stored === null) throw new Error(t('editor.ai.unavailable'))
  return readAiConfig(asRecord(parseJson(stored ?? '')).data ?? aiPolishing)
}

/** The text that a line of the stream carries, which may be percent-encoded. */
function pieceOf(line: string): string {
  const piece = line.startsWith('data:') ? line.slice('data:'.length) : ''
  try {
    return decodeURIComponent(piece)
  } catch {
    return piece
  }
}

export function polish(message: string, onPiece: (piece: string) => void) {
  const { url, method, headers, data } = aiConfig()
  const body = JSON.stringify({ message, ...data })
  return streamLines({ url, method: method || 'POST', headers, body }, (line) => onPiece(pieceOf(line)))
}
