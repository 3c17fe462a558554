/*
 * Streams the polished text as server-sent events, a few characters at a time, so that a client
 * can show it growing.
 */
import { setTimeout as pause } from 'node:timers/promises'
import { asText } from '@/kit/data'
import { answers, open, reply } from '../frame'

const PIECE_GAP_MS = 40

const frames = [
  ['拧下油门的那一刻，风就把心事都带走了。', '路还长，我们下一个弯道见。'],
  ['头盔一戴，世界只剩下引擎和心跳。', '把这一程记下来，送给同样在路上的你。'],
  ['有些风景，只有两个轮子才到得了。', '慢一点，稳一点，平安到家才是终点。'],
]

async function* inPieces(text: string): AsyncIterable<string> {
  // The flags let the pieces include line breaks and keep an emoji's surrogate pair together.
  for (const piece of text.match(/.{1,4}/gsu) ?? []) {
    await pause(PIECE_GAP_MS)
    // Encoding hides line breaks, which would otherwise end the event early.
    yield `data:${encodeURIComponent(piece)}\n\n`
  }
}

/** The polishing service: it puts an opening and a closing line around the text. */
export default answers({
  'POST /ai/polishing/stream': open(({ data, headers, world }) => {
    if (!headers['x-vezod-auth']) return reply('', { status: 401 })
    const [opening, closing] = world.random(`polishing ${world.now}`).pick(frames)
    // Adds a full stop unless the text already ends a sentence.
    const text = asText(data.message).replace(/[^。！？!?.]$/u, '$&。')
    return reply(inPieces([opening, text, closing].join('\n')), { type: 'text/event-stream' })
  }),
})
