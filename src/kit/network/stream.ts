import { startTask, timeouts } from './task'
import type { Task } from './types'

interface StreamOptions {
  url: string
  method: string
  headers: Record<string, string>
  body: string
}

/**
 * Reads a successful response line by line while it arrives; text after the last line end is dropped. Resolves with
 * the HTTP status, and rejects as `request` does.
 */
export function streamLines(
  { url, ...options }: StreamOptions,
  onLine: (line: string) => void,
): Task<number> {
  return startTask(timeouts.download, async (signal, advanced) => {
    const { ok, status, body } = await fetch(url, { ...options, signal })
    if (!ok || !body) return status

    const reader = body.getReader()
    const decoder = new TextDecoder()
    let unfinished = ''
    for (let chunk = await reader.read(); !chunk.done; chunk = await reader.read()) {
      advanced()
      const lines = (unfinished + decoder.decode(chunk.value, { stream: true })).split('\n')
      unfinished = lines.pop() ?? ''
      lines.forEach((line) => onLine(line))
    }
    return status
  })
}
