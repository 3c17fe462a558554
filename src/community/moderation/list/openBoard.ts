/*
 * Opens the forum detail page with `fid` in its query.
 */
import { open } from '@/community/core/routes'

export async function openBoard(fid: string): Promise<void> {
  await open('/packageA/forum-detail/index', { query: { fid } })
}
