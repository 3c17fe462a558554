import { computed, ref, watch } from 'vue'
import { bus } from '@/kit/bus'
import { onLoad, onShow, usePage } from '@/kit/pages'
import { useRecord } from '@/kit/state'
import { browserKind } from '@/kit/system'
import { forgetIndexInfo, indexInfo } from '@/community/api/home'
import { Refused } from '@/community/core/http'
import { onLaunched } from '@/community/core/launched'
import { siteWord } from '@/community/core/siteWords'
import { useDraft, useVideos } from '@/community/store'
import { useAskToLogIn } from '@/community/ui/login/askToLogIn'
import { usePageChoice } from '@/community/ui/page/pageChoice'
import { isMember, siteName, viewerId } from '@/community/ui/viewer'
import { kindOf } from './model'

declare module '@/kit/bus' {
  interface BusEvents {
    onIndexPageShow: []
  }
}

const MEMBERS_ONLY = '没有权限访问'

/** The home page's configuration and its tabs, which are built anew for other channels or another member. */
export function useHome() {
  const page = usePage()
  const askToLogIn = useAskToLogIn()
  const tabIndex = ref(0)
  const city = ref('')

  // It doesn't wait for the launch, which would delay the first posts by a round trip.
  const index = useRecord((options) =>
    indexInfo(options).catch(async (reason: unknown) => {
      await onLaunched
      if (reason instanceof Refused && reason.message === siteWord(MEMBERS_ONLY) && !isMember()) askToLogIn()
      throw reason
    }),
  )

  const channels = computed(() => index.data?.channel_list ?? [])
  const titles = computed(() =>
    channels.value.map((channel) => (kindOf(channel) === 'city' && city.value) || channel.title),
  )

  function rebuild(): void {
    forgetIndexInfo()
    void index.restart()
  }

  /** For the page that opens after a login. */
  const chosenId = usePageChoice('channel')
  /** The channels may still be loading, or about to move because of what the member has just changed. */
  let requestedId = chosenId.value

  function showChannel(channelId: string): void {
    requestedId = channelId
    const place = channels.value.findIndex(({ id }) => id === channelId)
    if (place >= 0) tabIndex.value = place
  }

  watch(viewerId, rebuild)
  watch(tabIndex, (place) => {
    useVideos().setVideoUniqueStr('')
    chosenId.value = channels.value[place]?.id ?? ''
    if (chosenId.value !== requestedId) requestedId = ''
  })
  watch(channels, ({ length }) => {
    if (requestedId) showChannel(requestedId)
    if (length && tabIndex.value >= length) tabIndex.value = 0
    // Another channel may have moved to this place.
    if (length && chosenId.value) chosenId.value = channels.value[tabIndex.value]?.id ?? ''
  })
  bus.on('updateChannel', rebuild)
  bus.on('showChannel', showChannel)

  onLoad(async () => {
    void index.reload()
    await onLaunched
    if (['wechat', 'wecom'].includes(browserKind())) page.setStyle({ title: siteName() })
  })
  onShow(() => {
    if (!channels.value.length && !index.isLoading) void index.reload()
    useDraft().updateBackPath({})
    bus.emit('onIndexPageShow')
  })

  return { index, channels, titles, tabIndex, city }
}
