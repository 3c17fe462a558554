/*
 * Edits one webhook subscription or creates a new one. Loaded details flow through `fill` into the
 * form and into the shared choice, which the pickers change, and saving gathers both again into
 * one request. Unsent changes are kept per id, so they can be laid over the details when the page
 * opens again. Saving works only after the first load and only until it has succeeded once.
 */
import { reactive, ref, watch } from 'vue'
import { bus } from '@/kit/bus'
import { toast } from '@/kit/feedback'
import { onBackRequest, onUnload } from '@/kit/pages'
import { useAction, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import {
  editWebhookMessage,
  getWebhookMessage,
  getWebhookMessageDetail,
  type PushSource,
  readSubscription,
} from '@/community/api/webhooks'
import { returnToOpener } from '@/community/core/navigation/back'
import { recordSaver } from '@/community/ui/inputs/recordSaver'
import { useUnsentForm } from '@/community/ui/inputs/unsentForm'
import { onMemberLoad } from '@/community/ui/login/memberPage'
import { useDelay } from '@/community/ui/page/delay'
import { useSubscriptionChoice } from './store'

declare module '@/kit/bus' {
  interface BusEvents {
    subscriptionSaved: []
  }
}

const BACK_DELAY_MS = 1000
/** More than anybody has. */
const MAX_SUBSCRIPTIONS = 1000

/**
 * Gives "12,13" for two sources and an empty text for none.
 */
const idsOf = (sources: PushSource[]): string => sources.map(({ id }) => id).join()

/** Edits a subscription; without an id, a new one. */
export function useSubscription(id: string) {
  const choice = useSubscriptionChoice()
  const { channels, boards } = choice.start()
  const delay = useDelay()
  // Null means that there is nothing to load for a new subscription, whereas undefined means not
  // loaded yet. `save` relies on the difference, and the change to null still sets off the watcher
  // below.
  const stored = useRecord(async () => (id ? getWebhookMessageDetail({ id }) : null))
  const form = reactive({
    name: '',
    wechat: '',
    wechat_sign: '',
    ding: '',
    ding_sign: '',
    fly_book: '',
    fly_book_sign: '',
  })
  const isSaved = ref(false)
  // The snapshot uses the names of the stored details, such as flying_book for the form's
  // fly_book, so that `readSubscription` and `fill` can treat it like a loaded subscription. All
  // new subscriptions share the key with the empty id.
  const unsent = useUnsentForm(
    `subscription:${id}`,
    () => ({
      ...form,
      flying_book: form.fly_book,
      flying_book_sign: form.fly_book_sign,
      channel_name: channels.value,
      forum_name: boards.value,
    }),
    readSubscription,
    { isPrivate: true },
  )

  const store = recordSaver({
    list: async () => (await getWebhookMessage({ page: 1, limit: MAX_SUBSCRIPTIONS })).rows,
    textOf: ({ name }: { name: string }) => name,
    save: editWebhookMessage,
  })

  // Renames the two flying_book fields to the form's names and takes the lists out, so that
  // neither ends up in the form and from there in the request. It serves both loaded details and
  // unsent changes.
  function fill(subscription: ReturnType<typeof readSubscription>): void {
    const { flying_book, flying_book_sign, channel_name, forum_name, ...fields } = subscription
    Object.assign(form, fields, { fly_book: flying_book, fly_book_sign: flying_book_sign })
    channels.value = channel_name
    boards.value = forum_name
  }

  const save = useAction(async () => {
    // An empty form would blank the robots of a subscription that hasn't loaded.
    if (stored.data === undefined || isSaved.value) return
    if (form.name === '') return toast(t('webhooks.enterName'))
    const subscription = { ...form, id, channel: idsOf(channels.value), fid: idsOf(boards.value) }
    toast(await store(subscription).catch(unsent.bringBack))
    bus.emit('subscriptionSaved')
    // Blocks another save during the second before the page returns to its opener.
    isSaved.value = true
    unsent.clear()
    delay(BACK_DELAY_MS, returnToOpener)
  })

  // The watcher ends with the page, so a late response can't fill the next subscription's choice.
  watch(
    () => stored.data,
    (subscription) => {
      // Filling comes first: `unsent.start` may call `fill` again with kept changes, which the
      // loaded details would otherwise overwrite.
      if (subscription) fill(subscription)
      unsent.start(fill)
    },
  )

  onMemberLoad(() => stored.reload())
  onBackRequest(() => {
    // What is on its way may be refused, but a new subscription must not start with the one before.
    if (!id || !save.isBusy) unsent.clear()
  })
  // The choice lives in a store that outlasts the page, so it is emptied here.
  onUnload(choice.clearMessageChoose)

  return { stored, form, choice, save, isSaved }
}
