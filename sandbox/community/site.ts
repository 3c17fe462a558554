/*
 * Answers site-wide requests: the first configuration, the cache times and the counters. Values
 * that `world.setting` finds replace the standard ones built here, so a situation alters an answer
 * by writing to the world's settings.
 */
import { asNumber } from '@/kit/data'
import { answers, open, type Situations } from '../frame'
import { initConfig } from '../world/community/initConfig'
import { members } from '../world/community/members'
import { profileOf } from '../world/community/profiles'
import { part } from '../world/world'

/** The visit counters. */
export const visits = part(() => new Map<string, number>())

const counted = (name: string) =>
  open(({ world, data }) => {
    const counts = visits(world)
    // A name that wasn't counted yet starts from zero, so requests with `num` 2 and then 3 leave
    // 5.
    counts.set(name, (counts.get(name) ?? 0) + asNumber(data.num, 1))
  })

const caches = [
  'cacheFlush_forum_sendList',
  'cacheFlush_forum_adv7',
  'cacheFlush_sign_renwulist',
  'cacheFlush_mall',
]

export default answers({
  'GET /agapi/common/getInitConfig': open(({ origin, world, rider }) => {
    const config = initConfig(origin)
    // The member's own choice replaces the standard value before the settings are applied below,
    // so a setting for `user_popup` still wins over it.
    if (rider) config.user_popup = Number(profileOf(world, members(world).of(rider)).wantsPopups)
    return Object.fromEntries(
      Object.entries(config).map(([key, standard]) => [key, world.setting(key, standard)]),
    )
  }),
  'POST /agapi/common/getCacheTime': open(({ world }) =>
    world.setting(
      'cacheTimes',
      caches.map((name) => ({ name, update_time: 1 })),
    ),
  ),
  'POST /commonapi/system/visitViewCount': counted('visits'),
  'POST /commonapi/system/postViewCount': counted('views'),
  'POST /commonapi/system/postFirstUser': counted('users'),
  'POST /commonapi/system/censusClick': counted('clicks'),
})

export const situations: Situations = {
  "pictures through WeChat's picker": (world) => void (world.settings.is_wechat_set = 1),
}
