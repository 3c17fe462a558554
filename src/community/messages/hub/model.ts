/*
 * Turns the counts of one response into a line per kind of message, merged with the lines shown
 * before. Interactions start from their earlier line, while notices are built afresh each time.
 * The types `Lines` and `Kind` follow from the object that `linesOf` returns, so a key added there
 * becomes a new kind.
 */
import type { MessageCounts } from '@/community/api/unreadMessages'

/** What the tab shows of one kind of message. */
export interface Line {
  isUnread: boolean
  /** Undefined until a message has come. */
  text?: string
  time?: string
}

export type Lines = ReturnType<typeof linesOf>
export type Kind = keyof Lines

/**
 * Text and time change together, and only for non-empty content: a count of 2 with empty content
 * is unread but still shows the earlier text and time.
 */
function interaction(count: number, { content, send_time }: MessageCounts['reply'], before?: Line): Line {
  return { ...before, isUnread: count > 0, ...(content && { text: content, time: send_time }) }
}

function notice(unreadCount: number, text: string, time: string): Line {
  return { isUnread: unreadCount > 0, text: text || undefined, time }
}

/** An interaction's line keeps its text when a later response brings none. */
export function linesOf(counts: MessageCounts, before: Partial<Record<string, Line>> = {}) {
  const { at_message: at, message_new, message, notice: custom, message_new_send } = counts
  // A mention record replaces the whole line even if its content is empty; without a record the
  // old text stays and counts as read.
  const mentions: Line = at
    ? { isUnread: at.is_read > 0, text: at.content, time: at.send_time }
    : { ...before.mentions, isUnread: false }
  return {
    mentions,
    comments: interaction(counts.reply_count, counts.reply, before.comments),
    likes: interaction(counts.support_count, counts.support, before.likes),
    followers: interaction(counts.follow_count, counts.follow, before.followers),
    chats: interaction(counts.im_count, { content: counts.im_message, send_time: '' }, before.chats),
    official: notice(message_new.is_read, message_new.title, message_new.send_time),
    system: notice(message.is_read, message.content, message.send_time),
    custom: notice(custom.is_read, custom.title, custom.create_time),
    posts: notice(message_new_send.is_read, message_new_send.content, message_new_send.send_time),
  }
}
