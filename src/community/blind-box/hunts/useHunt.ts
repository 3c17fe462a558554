/*
 * Runs the page of one hunt: it loads the hunt's record and the user's numbers, lets the user buy
 * another number and supplies the share card. The numbers are loaded only with a login. A join
 * asks first, sends the order through settle and then reloads both records before the toast.
 */
import { confirm, toast } from '@/kit/feedback'
import { settle, useAction, useRecord } from '@/kit/state'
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

  /** Before the last try, until one succeeds: counting anew after a lost answer would make the next try a second entry. */
  let countBefore: number | undefined

  const reload = () => Promise.all([hunt.reload(), session.hasLogin && numbers.reload()])

  const join = useAction(async () => {
    const { data } = hunt
    if (!data || !(await confirm({ content: t('hunt.ask') }))) return
    const countNumbers = async () => (await getMyLog(Number(id))).length
    // The count is what proves a join: with 3 numbers before the try, a log of 4 means that the
    // entry went through, even if the answer to the order was lost. A count already on the page
    // saves a request.
    countBefore ??= numbers.data?.length ?? (await countNumbers())
    const owned = countBefore
    const info = await settle({
      name: `hunt:${id}`,
      send: () => createLootOrder({ id, payPrice: data.score }, owned),
      isDone: async () => (await countNumbers()) > owned,
    }).finally(hunt.reload)
    countBefore = undefined
    await numbers.reload()
    toast(info || t('hunt.joined'))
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
