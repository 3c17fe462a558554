import type { ReplyPayload } from '@/community/api/forumPosts'
import type { Mentions } from '@/community/ui/inputs/mentions'
import type { UploadItem } from '@/community/ui/pictures/pictureUploads'

/** A comment that has yet to be sent. */
export interface CommentDraft {
  value: string
  nameLess: boolean
  imgList: UploadItem[]
  mentions: Mentions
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
