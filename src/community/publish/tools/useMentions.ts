/*
 * Manages whom a post mentions: single members, departments, or a whole board. The form holds the
 * lists, and `mentions` reads and writes both together. Whether the whole board may be mentioned
 * depends on a check of the member's rights there, which the watcher starts for each board and
 * `mention` waits for. A change of board can therefore rename or drop a mention that was made
 * earlier.
 */
import { computed, watch } from 'vue'
import { choose } from '@/kit/feedback'
import { useAction, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { isForumAdmin } from '@/community/api/boards'
import type { UserComSitePower } from '@/community/api/publishing'
import { useInit, useSession } from '@/community/store'
import { withSpinner } from '@/community/ui/page/spinner'
import type { Composition } from '../editor/payload'
import { boardWords } from '../kinds'
import { entriesOf, isWholeBoard, type People, wholeBoard, without } from '../people/model'
import { pickInOrganisation, pickMembers, Purpose } from '../people/pick'

export function useMentions(composition: Composition, power: () => UserComSitePower | undefined) {
  const { form } = composition
  const session = useSession()
  // Quiet, because this check runs unasked whenever the board changes.
  const boardRights = useRecord(() => isForumAdmin({ fid: composition.board.fid }), { quiet: true })
  // Shared by the watcher and `mention`, so that both wait for the same request. It starts as
  // resolved because without a board there is nothing to wait for.
  let boardCheck = Promise.resolve(true)

  const mentions = computed<People>({
    get: () => ({ users: form.atUserList, departments: form.atDepartMentList }),
    set: ({ users, departments }) =>
      Object.assign(form, { atUserList: users, atDepartMentList: departments }),
  })
  const isSectionManagement = computed(() =>
    Boolean(boardRights.data?.forum_admin || boardRights.data?.forum_super_admin),
  )

  /** Members of an organisation mention by department. */
  const mentionsBy = computed(() => {
    // Undefined means no mentioning at all: either the power is missing, or the member belongs to
    // an organisation on a site without `company_weixin`.
    if (!power()?.at_friend) return undefined
    if (!session.userInfo.is_show_dep) return 'member'
    return useInit().getHaveEmpower('company_weixin') ? 'department' : undefined
  })

  async function pick(): Promise<void> {
    // The entry for the whole board is no person, so the pickers don't get it. A confirmed choice
    // then replaces it.
    const current = { ...mentions.value, users: form.atUserList.filter((user) => !isWholeBoard(user)) }
    const chosen = await (mentionsBy.value === 'department'
      ? pickInOrganisation(Purpose.mention, current, power()?.at_friend_all)
      : pickMembers(current))
    // Leaving the picker changes nothing, so a mention of the whole board survives that too.
    if (chosen) mentions.value = chosen
  }

  /** A moderator of the board may mention all its members instead. */
  const mention = useAction(async () => {
    const { fid, fname } = composition.board
    if (!fid || !power()?.at_friend_all) return pick()
    // The board may only just have been chosen, or its check may have got no answer.
    if (boardRights.failure !== undefined) boardCheck = boardRights.reload()
    // The rights are read only after this wait; before it they could be missing or belong to the
    // previous board.
    await withSpinner(boardCheck)
    if (!isSectionManagement.value) return pick()
    const choice = await choose({
      title: t('editor.at.moderatorHint', boardWords()),
      entries: [t(`editor.at.${mentionsBy.value}Friends`), t('editor.at.wholeBoard', { fname })],
    })
    // Dismissing the list matches neither index and keeps the mentions as they are.
    if (choice === 0) await pick()
    if (choice === 1) mentions.value = wholeBoard(t('editor.at.everybody', { fname }))
  })

  // Runs at once for the first board, to start its check early, and `previous` is undefined then.
  // Take a post that mentions all of board 5 and moves to board 8: a moderator of 8 gets the
  // mention renamed, anybody else loses it.
  watch(
    () => composition.board.fid,
    async (fid, previous) => {
      if (fid) boardCheck = boardRights.restart()
      // Another board whose check got no answer counts as somebody else's.
      const isChecked = !fid || (await boardCheck) || (previous && boardRights.failure !== undefined)
      // Single people may be mentioned in any board, so only a mention of the whole board needs
      // adjusting.
      if (!isChecked || previous === undefined || !form.atUserList.some(isWholeBoard)) return
      // Without a board there is no whole board to mention, so the entry goes even though no check
      // was made.
      if (!fid || !isSectionManagement.value) mentions.value = { users: [], departments: [] }
      // One that came with its board, from a draft or a backup, names it already.
      else if (previous)
        mentions.value = wholeBoard(`@${t('editor.at.everybody', { fname: composition.board.fname })}`)
    },
    { immediate: true },
  )

  return {
    atList: computed(() => entriesOf(mentions.value)),
    mentionsBy,
    mention: () => mention(),
    deleteAtUser: (key: string) => void (mentions.value = without(mentions.value, key)),
  }
}
