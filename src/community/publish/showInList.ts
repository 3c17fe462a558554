import { replaceByNewList, replaceOrReturn } from '@/community/core/navigation/back'
import type { Kind } from './kinds'

/** Leads from an editor to what it has published: in its board, or else on the author's card. */
export const showInList = ({ type }: Kind, fid?: string | number): Promise<unknown> =>
  fid
    ? replaceByNewList('/packageA/forum-detail/normal', { query: { fid } })
    : replaceOrReturn('/packageA/ucard/ucard', { query: { forumType: type } })
