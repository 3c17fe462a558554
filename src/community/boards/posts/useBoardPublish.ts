import { computed, reactive, ref } from 'vue'
import type { ForumRecord } from '@/community/api/records/forum'
import { kindOfType, maySend, usePublishMenu } from '@/community/publish'
import { useAccount, useSession } from '@/community/store'
import { useAskToLogIn } from '@/community/ui/login/askToLogIn'

/** A board that only takes the site's news. */
const NEWS_ONLY = '4'
/** Boards that only take short posts or videos need no menu. */
const DIRECT_TYPES = ['2', '6']

/** The state of a board's publish button and of its menu. */
export function useBoardPublish(forum: () => ForumRecord | undefined) {
  const askToLogIn = useAskToLogIn()
  const menu = usePublishMenu(reactive({ board: computed(forum) }))
  const isMenuShown = ref(false)

  const type = computed(() => forum()?.type.join() ?? NEWS_ONLY)
  const only = computed(() =>
    (forum()?.type ?? []).flatMap((allowed) => {
      const kind = kindOfType(allowed)
      return kind && maySend(kind, useAccount().userPower) ? [kind.name] : []
    }),
  )

  async function start(): Promise<void> {
    const kind = DIRECT_TYPES.includes(type.value) ? kindOfType(type.value) : undefined
    if (!useSession().hasLogin) askToLogIn()
    else if (kind) await menu.selectPublish(kind)
    else isMenuShown.value = true
  }

  return reactive({ isOffered: computed(() => type.value !== NEWS_ONLY), only, isMenuShown, start })
}
