import { type CameraReply, NO_REPLY } from '../bridge/network'
import { deleteFiles } from '../camera/api'
import { readCurrentSsid } from '../connect/wifi'
import type { DvrFile } from '../media/model'
import { findMissing, type ListSource } from './listing'

/**
 * Resolves with the camera's reply and the recordings that are gone. After a lost reply, the list tells which ones:
 * but only the list of the same camera, and all cameras have one address.
 */
export async function deleteRecordings(
  rows: DvrFile[],
  source: Omit<ListSource, 'cameras'>,
): Promise<{ reply: CameraReply; deleted: DvrFile[] }> {
  const paths = rows.map(({ delPath }) => delPath)
  const [reply, ssid] = await Promise.all([deleteFiles(paths, source.serverUrl), readCurrentSsid()])
  if (reply.ok) return { reply, deleted: rows }
  const isKnownByList = reply.code === NO_REPLY && (await readCurrentSsid()) === ssid
  return { reply, deleted: isKnownByList ? await findMissing(rows, source).catch(() => []) : [] }
}
