import { type Call, reply, type Reply } from './frame'

/** Sends a media file, or the part of it that a player wants to jump to. */
export function replyInRanges(file: Buffer, type: string, { headers }: Call): Reply {
  const [, from, to] = /^bytes=(\d+)-(\d*)$/.exec(headers.range ?? '') ?? []
  if (from === undefined) return reply(file, { type, headers: { 'accept-ranges': 'bytes' } })
  const [first, last] = [Number(from), to ? Math.min(Number(to), file.length - 1) : file.length - 1]
  return reply(file.subarray(first, last + 1), {
    type,
    status: 206,
    headers: { 'accept-ranges': 'bytes', 'content-range': `bytes ${first}-${last}/${file.length}` },
  })
}
