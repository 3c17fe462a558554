import { flag, number, record, text } from '@/kit/fields'
import { webStorage } from '@/kit/storage'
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
export async function goFull(request: FullTextRequest, onChange: (content: string) => void): Promise<void> {
  webStorage.set(REQUEST_KEY, request)
  const page = await open('/user/publish/publish-full')
  page.on('change', onChange)
}

export const takeFullTextRequest = (): FullTextRequest => readRequest(takeHandOver(REQUEST_KEY))
