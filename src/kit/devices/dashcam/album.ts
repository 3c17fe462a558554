/*
 * Saves a local file to the album after five simulated conversion steps, reporting each through
 * the callback and the app-wide event. Both methods share `converting`: cancelling removes the id,
 * and the export notices after its current step.
 */
import { asText } from '@/kit/data'
import { delay } from '@/kit/delay'
import { files } from '@/kit/files'
import { nameOf } from '@/kit/files/paths'
import { dashcamEvents, FAILURE, method } from './method'
import { saveBytesToAlbum } from './thumbnails'

const CONVERSION_PERCENTS = [5, 25, 50, 75, 90]
const CONVERSION_STEP_MS = 120

/** The exports that can still be cancelled, by request id. Writing to the album can't be. */
const converting = new Set<unknown>()

export const albumMethods = {
  saveLocalMediaToAlbum: method(async ({ path, name, requestId }, notify) => {
    converting.add(requestId)
    try {
      const bytes = await files.read(asText(path))
      for (const percent of CONVERSION_PERCENTS) {
        notify({ event: 'progress', percent, requestId })
        dashcamEvents.emit('onLtDvrAlbumProgress', { requestId, percent })
        await delay(CONVERSION_STEP_MS)
        // FAILURE overrides the success fields that `method` puts in first.
        if (!converting.has(requestId)) return { ...FAILURE, event: 'canceled', requestId }
      }
      // Removed before the write starts, so a cancel from here on answers `cancelable: false`.
      converting.delete(requestId)
      return { event: 'done', uri: await saveBytesToAlbum(bytes, nameOf(asText(name))), requestId }
    } finally {
      converting.delete(requestId)
    }
  }),

  cancelAlbumExport: method(({ requestId }) => ({ cancelable: converting.delete(requestId) })),
}
