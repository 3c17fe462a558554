import { postAdd, type ReplyPayload } from '@/community/api/forumPosts'

/** Sends a refused comment again, for a person to review. It is rare, so it loads on its own. */
export const askForReview = (comment: ReplyPayload): Promise<string> => postAdd({ ...comment, artificial: 1 })
