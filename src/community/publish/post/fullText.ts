import { flag, number, record, text } from '@/kit/fields'
import type { Query } from '@/kit/pages'
import { tabStorage } from '@/kit/storage'
import { open } from '@/community/core/routes'
import { takeHandOver } from '../handOver'

declare module '@/kit/pages/messages' {
  interface PageChannels {
    '/user/publish/publish-full': { sends: { change: [content: string] } }
  }
}

const REQUEST_KEY = 'publishFullConfig'

const readRequest = record({ content: text, maxLength: number, isRich: flag })
type FullTextRequest = ReturnType<typeof readRequest>

/** Gives the body the whole screen. Every change comes back at once, so that the editor's backup holds it. */
export async function goFull(
  request: FullTextRequest,
  query: Query,
  onChange: (content: string) => void,
): Promise<void> {
  tabStorage.set(REQUEST_KEY, request)
  // The editor's query lets a reload find its way back to the text and its board.
  const page = await open('/user/publish/publish-full', { query })
  page.on('change', onChange)
}

export const takeFullTextRequest = (): FullTextRequest => readRequest(takeHandOver(REQUEST_KEY))
