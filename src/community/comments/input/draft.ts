import { flag, record, records, text, texts } from '@/kit/fields'
import type { ReplyPayload } from '@/community/api/forumPosts'
import type { UploadItem } from '@/community/ui/pictures/pictureUploads'

/** What comes back after an expired session and a reload. */
export const readKeptDraft = record({
  value: text,
  /** The stored paths. */
  pictures: texts,
  nameLess: flag,
  mentions: record({
    users: records({ uid: text, nickname: text }),
    departments: records({ id: text, name: text }),
  }),
})

/** A comment that has yet to be sent. */
export interface CommentDraft extends Omit<ReturnType<typeof readKeptDraft>, 'pictures'> {
  imgList: UploadItem[]
}

export const pathsOf = (pictures: UploadItem[]): string[] => pictures.flatMap(({ src }) => src?.path ?? [])

/** The fields of the request that come from the draft. */
export function draftFields({ value, imgList, mentions: { users, departments } }: CommentDraft) {
  const paths = pathsOf(imgList)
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
