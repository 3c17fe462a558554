import type { DataRecord } from '@/kit/data'
import { BaseUrl } from '../baseUrl'
import { request } from '../http'

/** Fields that start with "_" are the queue's own and aren't sent. */
export async function uploadEvents(batch: DataRecord[]): Promise<void> {
  const events = batch.map((event) =>
    Object.fromEntries(Object.entries(event).filter(([field]) => !field.startsWith('_'))),
  )
  await request({ url: BaseUrl.trackBatch, method: 'POST', data: { events }, once: true, showLoading: false })
}
