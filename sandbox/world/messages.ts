/*
 * Makes a rider's messages from fixed notices on the first request and keeps them by `userId`.
 * Later requests return the same array, so a change made to a message lasts. Which notices a rider
 * gets depends on the joining time and on whether a vehicle's service is about to end.
 */
import type { Rider } from './riders'
import { DAY, HOUR, timeText } from './time'
import { vehicles } from './vehicles'
import { part, type World } from './world'

export interface Message {
  msgId: string
  msgTitle: string
  msgTime: string
  msgMainType: 'SYSTEM_NOTICE' | 'SERVICE_OF_VEHICLE'
  msgMainTypeStr: string
  msgContent: string
  /** A page of its own instead of the content. */
  msgUrl: string
  /** "1" once read. */
  status: string
  exInfo: { carUuid?: string }
}

type Row = [title: string, hoursAgo: number | 'on joining', content: string]

const notices: Row[] = [
  ['仪表固件新版本已发布', 3, ''],
  [
    '【续费提醒】您的车联网服务即将到期',
    26,
    '<p>您的爱车车联网服务还有 <b>12 天</b>到期。到期后将无法使用远程定位、报警提醒等功能。</p>',
  ],
  [
    '免费检测活动开始预约',
    75,
    '<p>即日起至月底，到店可享轮胎、刹车、链条、灯光四项免费检测，请提前一天电话预约。</p>',
  ],
  [
    '关于系统升级维护的通知',
    190,
    '<p>为了给您更好的体验，系统将于周四凌晨 2:00 至 4:00 升级，期间车辆数据可能延迟。</p>',
  ],
  [
    '雨天骑行安全提示',
    400,
    '<p>雨后路滑，请降低车速、拉开车距，山区弯道请勿占用对向车道。祝您一路平安。</p>',
  ],
  ['欢迎加入', 'on joining', '<p>欢迎来到岚峰大家庭！绑定爱车后即可查看位置、行程，并用手机当钥匙。</p>'],
]

/** Each rider's message centre. */
class Messages {
  private readonly held = new Map<string, Message[]>()

  constructor(private readonly world: World) {}

  of(rider: Rider): Message[] {
    const messages = this.held.get(rider.userId) ?? this.make(rider)
    this.held.set(rider.userId, messages)
    return messages
  }

  private make({ userId, createTime }: Rider): Message[] {
    // There is no lower bound, so a service that has already ended counts too.
    const expiring = vehicles(this.world).all.find(
      ({ bindUserId, serviceUntil }) => bindUserId === userId && serviceUntil < this.world.now + 30 * DAY,
    )
    return notices.flatMap(([msgTitle, hoursAgo, msgContent], index) => {
      // The renewal notice is known only by its place, so it must stay second in `notices`. The
      // index is also part of `msgId`.
      const isRenewal = index === 1
      const time = hoursAgo === 'on joining' ? createTime : this.world.now - hoursAgo * HOUR
      // A rider who joined 100 hours ago gets the notices of 3 and 75 hours, but not those of 190
      // and 400. The welcome passes because its time equals `createTime`.
      if (time < createTime || (isRenewal && !expiring)) return []
      // Notices older than two days start as read: 26 hours gives '0', 75 hours gives '1'.
      return {
        msgId: `m${userId}${index}`,
        msgTitle,
        msgTime: timeText(time),
        msgMainType: isRenewal ? 'SERVICE_OF_VEHICLE' : 'SYSTEM_NOTICE',
        msgMainTypeStr: isRenewal ? '车联网服务' : '系统通知',
        msgContent,
        msgUrl: msgContent ? '' : '/sandbox/pages/upgrade',
        status: time < this.world.now - 2 * DAY ? '1' : '0',
        exInfo: isRenewal ? { carUuid: expiring?.carUuid } : {},
      }
    })
  }
}

export const messages = part((world) => new Messages(world))
