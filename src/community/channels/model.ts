import { bus } from '@/kit/bus'
import { settle } from '@/kit/state'
import { type Channel, saveChannelList, showChannelList } from '@/community/api/channels'
import { indexInfo } from '@/community/api/home'

declare module '@/kit/bus' {
  interface BusEvents {
    /** The member's channels have changed; their caches are already dropped. */
    updateChannel: []
    /** Turns the home page to a channel's tab. */
    showChannel: [id: string]
  }
}

/** Following, boards, hot topics and the city: only the home page can draw them. */
const HOME_ONLY_IDS = ['1', '3', '4', '6']

export const hasFeed = ({ id, sign }: Channel): boolean =>
  !HOME_ONLY_IDS.includes(id) && sign !== 'weixinzhibo'

/** Moves a channel. The indexes count the movable ones only, and fixed channels keep their places. */
export function moveChannel(list: Channel[], from: number, to: number): Channel[] {
  const movable = list.filter(({ is_fixed }) => !is_fixed)
  movable.splice(to, 0, ...movable.splice(from, 1))
  return list.map((channel) => (channel.is_fixed ? channel : (movable.shift() ?? channel)))
}

/** The member's own channels, which are the tabs of the home page, and those that can be added. */
export async function loadChannels(): Promise<{ own: Channel[]; others: Channel[] }> {
  const [{ channel_list }, all] = await Promise.all([indexInfo({ fresh: true }), showChannelList()])
  const own = channel_list.map(
    (tab) => all.find(({ id }) => id === tab.id) ?? { ...tab, summary: '', image: '', is_fixed: false },
  )
  return { own, others: all.filter((channel) => !own.includes(channel)) }
}

export async function saveChannels(list: Channel[]): Promise<void> {
  const ids = list.map(({ id }) => id)
  await settle({
    name: 'channels',
    send: () => saveChannelList(ids),
    isDone: async () => (await loadChannels()).own.map(({ id }) => id).join() === ids.join(),
  })
  bus.emit('updateChannel')
}
