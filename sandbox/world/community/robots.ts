import { asText, type DataRecord } from '@/kit/data'
import { words } from '@/kit/fields'
import { part, type World } from '../world'
import { carries, channels } from './channels'
import type { Post } from './post'
import { visiblePosts } from './rights'

/** A member's wish to have new posts pushed to the robots of group chats. */
export interface Subscription {
  id: number
  uid: string
  fields: DataRecord
}

export const subscriptions = part((): Subscription[] => [
  {
    id: 1,
    uid: '100200',
    fields: {
      name: '早餐局车友群',
      ding: 'https://robot.example.com/send?group=breakfast',
      channel: '12,13',
      fid: '345',
    },
  },
])

export const robotsOf = ({ wechat, ding, fly_book }: DataRecord): string[] =>
  [wechat, ding, fly_book].map((address) => asText(address)).filter(Boolean)

/** What the robots have been sent. Nothing leaves this machine. */
export const robotMessages = part((): { robot: string; text: string }[] => [])

function covers({ channel, fid }: DataRecord, post: Post): boolean {
  const chosen = channels.filter(({ id }) => words(channel).includes(String(id)))
  return words(fid).includes(String(post.board?.id)) || chosen.some((entry) => carries(entry, post))
}

/** Call when a post appears. Anybody may be in a group chat, so it learns only of what a guest can read. */
export function pushToRobots(world: World, post: Post): void {
  if (!visiblePosts({ world, viewer: undefined }).includes(post)) return
  const text = `新内容：${post.title || (post.price ? '付费内容' : post.paragraphs[0]) || '[图片]'}`
  for (const { fields } of subscriptions(world).filter(({ fields }) => covers(fields, post))) {
    robotMessages(world).push(...robotsOf(fields).map((robot) => ({ robot, text })))
    if (!process.env.VITEST) console.log(`  Push to ${asText(fields.name)}: ${text}`)
  }
}
