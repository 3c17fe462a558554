import { flag, record, records, text } from '@/kit/fields'
import type { ReplyPayload } from '@/community/api/forumPosts'
import type { UploadItem } from '@/community/ui/pictures/pictureUploads'

/** What comes back after an expired session and a reload. */
export const readKeptDraft = record({
  value: text,
  nameLess: flag,
  mentions: record({
    users: records({ uid: text, nickname: text }),
    departments: records({ id: text, name: text }),
  }),
})

/** A comment that has yet to be sent. */
export interface CommentDraft extends ReturnType<typeof readKeptDraft> {
  imgList: UploadItem[]
}

/** The fields of the request that come from the draft. */
export function draftFields({ value, imgList, mentions: { users, departments } }: CommentDraft) {
  const paths = imgList.flatMap(({ src }) => src?.path ?? [])
  const hasMentions = users.length + departments.length > 0
  return {
    content: value,
    image: paths.length ? JSON.stringify(paths) : '',
    is_at: hasMentions ? 1 : 0,
    ...(hasMentions && {
      at_user: users.map(({ uid }) => uid).join(),
      at_department: departments.map(({ id }) => id).join(),
    }),
  } satisfies Partial<ReplyPayload>
}
