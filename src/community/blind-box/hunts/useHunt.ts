import { confirm, toast } from '@/kit/feedback'
import { useAction, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { createLootOrder, getInfo, getMyLog } from '@/community/api/blindBox'
import { cutText } from '@/community/core/format'
import { useSession } from '@/community/store'
import { usePageShare } from '@/community/ui/share/pageShare'
import { onLoadWithId } from '../validId'

const MAX_SHARE_TEXT_LENGTH = 80

export function useHunt(id: string) {
  const session = useSession()
  const hunt = useRecord(() => getInfo(id), { quiet: true })
  const numbers = useRecord(() => getMyLog(Number(id)), { quiet: true })

  const reload = () => Promise.all([hunt.reload(), session.hasLogin && numbers.reload()])

  const join = useAction(async () => {
    if (!(await confirm({ content: t('hunt.ask') }))) return
    try {
      toast(await createLootOrder(id))
    } finally {
      // A lost response may still have bought a number, and a refusal may mean that the hunt has filled up.
      await reload()
    }
  })

  onLoadWithId(reload)
  usePageShare(
    () =>
      hunt.data && {
        title: hunt.data.title,
        desc: cutText(hunt.data.content.replace(/<[^<>]+>|&nbsp;| /g, ''), MAX_SHARE_TEXT_LENGTH),
        imgUrl: hunt.data.logo,
      },
  )

  return { hunt, numbers, join }
}
