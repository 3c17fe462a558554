import { computed, shallowRef } from 'vue'
import { showFailure, useAction, useRecord } from '@/kit/state'
import type { Channel } from '@/community/api/channels'
import { loadChannels, moveChannel, saveChannels } from '../model'

/** Whoever leaves the page and comes back sees what was changed, though it is still on its way. */
let saving: Promise<unknown> = Promise.resolve()

/** The member's channels. A change shows at once, and is taken back if it can't be saved. */
export function useChannels() {
  const list = shallowRef<Channel[]>([])
  let saved: Channel[] = []

  const channels = useRecord(async () => {
    await saving.catch(() => {})
    const { own, others } = await loadChannels()
    list.value = saved = own
    return [...own, ...others]
  })

  const moreList = computed(
    () => channels.data?.filter(({ id }) => !list.value.some((own) => own.id === id)) ?? [],
  )

  /** One request at a time, until the back-end has the latest arrangement. */
  async function deliver(): Promise<void> {
    while (saved !== list.value) {
      const sent = list.value
      await saveChannels(sent)
      saved = sent
    }
  }

  const save = useAction(() => (saving = deliver()), {
    onFailure(reason) {
      list.value = saved
      showFailure(reason)
    },
  })

  function arrange(next: Channel[]): Promise<boolean> {
    list.value = next
    return save()
  }

  return {
    channels,
    list,
    moreList,
    add: (channel: Channel) => arrange([...list.value, channel]),
    remove: ({ id }: Channel) => arrange(list.value.filter((own) => own.id !== id)),
    move: (from: number, to: number) => arrange(moveChannel(list.value, from, to)),
  }
}
