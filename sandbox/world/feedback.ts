/*
 * Builds a world's starting feedback: two entries for the first rider, one still open and one
 * resolved, each with a single staff answer. Their times are counted back from `world.now`, so
 * both have the same age whatever the date.
 */
import type { DataRecord } from '@/kit/data'
import { riders } from './riders'
import { DAY, HOUR, SECOND } from './time'
import { part } from './world'

export const FEEDBACK_TYPES: Record<string, string> = {
  1: 'APP问题',
  2: '车辆问题',
  3: '建议',
  4: '售后服务',
}

/** How long customer service takes to answer. */
export const REPLY_DELAY_MS = 5 * SECOND

export interface Entry {
  isStaff: boolean
  content: string
  imgs?: DataRecord[]
  videos?: DataRecord[]
  /** An answer lies in the future until it is given. */
  time: number
}

export interface Feedback {
  id: string
  userId: string
  /** What the rider's form held. */
  form: DataRecord
  time: number
  /**
   * Can be earlier than an answer: the open entry was read when sent, an hour before its reply,
   * while the resolved one was read after its reply.
   */
  readAt: number
  isResolved: boolean
  conversation: Entry[]
}

/** The newest first. */
export const feedbacks = part((world): Feedback[] => {
  // Without riders the `{}` fallback leaves `userId` empty and `phone` undefined instead of
  // throwing.
  const { userId = '', telephone: phone } = riders(world).all[0] ?? {}
  const [recent, old] = [world.now - 2 * DAY, world.now - 26 * DAY]
  return [
    {
      id: '2',
      userId,
      form: {
        type: '2',
        phone,
        problemDescription: '早上冷车启动后怠速不稳，骑两三公里就好了。',
        imgs: [{ name: 'IMG_2041.jpg', url: '/sandbox/pictures/motorcycle-red.svg' }],
      },
      time: recent,
      readAt: recent,
      isResolved: false,
      conversation: [
        {
          isStaff: true,
          content: '您好，请问最近加的是几号汽油？方便的话请拍一段启动时的视频。',
          time: recent + HOUR,
        },
      ],
    },
    {
      id: '1',
      userId,
      form: { type: '3', phone, problemDescription: '希望骑行记录可以按日期范围查询。' },
      time: old,
      readAt: world.now,
      isResolved: true,
      conversation: [
        { isStaff: true, content: '感谢您的建议，新版本已经支持，欢迎更新体验。', time: old + 3 * DAY },
      ],
    },
  ]
})
