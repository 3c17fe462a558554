import { computed, reactive, shallowRef } from 'vue'
import { choose, toast } from '@/kit/feedback'
import { usePagedList } from '@/kit/lists'
import { afterRefusal, lastTap, useAction } from '@/kit/state'
import { t } from '@/kit/text'
import { draftDelete, getDraftDetail, getTypeDraftList } from '@/community/api/publishing'
import { deleteQuestionnaire } from '@/community/api/questionnaires'
import type { DraftRecord } from '@/community/api/records/post'
import type { SubRoute } from '@/community/core/routes'
import { useAccount, useDraft, useInit } from '@/community/store'
import { spinUntil, withSpinner } from '@/community/ui/page/spinner'
import { type Kind, type KindName, kindOfType, kinds, labelFor } from '../kinds'
import { issueOrder, siteHas } from '../menu/model'

export const kindsOfSite = (): Kind[] =>
  Object.values(kinds).filter((kind) => siteHas(kind, useInit().config))

export const kindsOfMember = (): Kind[] =>
  issueOrder(useInit().config, useAccount().userPower).map(({ kind }) => kind)

const kindOfDraft = ({ type, is_weibo }: DraftRecord): Kind | undefined =>
  type === kinds.post.type && is_weibo ? kinds.weibo : kindOfType(String(type))

interface DraftsOptions {
  offered: () => Kind[]
  /** Opens the editor of a chosen draft. */
  goTo: (route: SubRoute, options: { query: { draft: number; id: string } }) => Promise<unknown>
  mayOpen?: () => Promise<boolean>
  /** False once the member has closed the list, after which a draft that was still loading isn't opened. */
  isWaiting?: () => boolean
}

/** The member's drafts, a tab for each kind. */
export function useDrafts({
  offered,
  goTo,
  mayOpen = async () => true,
  isWaiting = () => true,
}: DraftsOptions) {
  /** Not the tab's place, which changes once the member's rights arrive: its drafts would count as another kind's. */
  const kind = shallowRef<Kind>(kinds.post)
  /** The marked tab. It stays the first one while the others are searched for a draft. */
  const marked = shallowRef(kind.value)
  const isQuestionnaire = () => kind.value.name === 'question'

  // A short page is not the end here; only an empty one is.
  const list = usePagedList(async (page) => {
    const rows = await getTypeDraftList({ page, type: kind.value.name })
    return { rows, hasNextPage: rows.length > 0 }
  })

  function show(chosen: Kind = kinds.post, mark = chosen): Promise<boolean> {
    kind.value = chosen
    marked.value = mark
    return list.restart()
  }

  /** Without a name, on the first tab that holds a draft. */
  async function start(name?: KindName): Promise<void> {
    const tabs = offered()
    if (name) return void (await show(tabs.find((entry) => entry.name === name) ?? tabs[0] ?? kinds[name]))
    for (const tab of tabs) {
      if ((await show(tab, tabs[0])) && !list.rows.length) continue
      // Found, failed, or the member has chosen another tab.
      marked.value = kind.value
      return
    }
    await show(tabs[0])
  }

  /** Another draft may be tapped while the editor still saves what it holds. */
  let permission: Promise<boolean> | undefined
  const getPermission = () => (permission ??= mayOpen().finally(() => (permission = undefined)))

  const chooseDraft = lastTap(async (entry: DraftRecord) => {
    // Another tab may be shown by the time that the draft has loaded.
    const questionnaire = isQuestionnaire() ? entry : undefined
    if (entry.from === 'pc') return () => toast(t('editor.drafts.pcOnly'))
    if (!(await getPermission())) return () => {}
    const draft =
      questionnaire ?? (await withSpinner(getDraftDetail({ id: entry.id })).catch(afterRefusal(list.update)))
    const editor = questionnaire ? kinds.question : kindOfDraft(draft)
    return async () => {
      if (!editor || !isWaiting()) return
      useDraft().setReEditMyPost(draft)
      await goTo(editor.route, { query: { draft: 2, id: draft.id } })
    }
  })

  const delDraft = useAction(
    async ({ id }: DraftRecord) => {
      const entries = [{ text: t('editor.drafts.delete'), color: 'var(--error-text)' }]
      if ((await choose({ entries })) === undefined) return
      const remove = isQuestionnaire() ? deleteQuestionnaire : draftDelete
      toast(await spinUntil(remove({ id })).catch(afterRefusal(list.update)))
      list.rows = list.rows.filter((draft) => draft.id !== id)
      // Later drafts have moved up into the pages that are already loaded.
      void list.update()
    },
    { rowOf: ({ id }) => id },
  )

  return {
    list,
    tabs: reactive({
      index: computed(() => offered().indexOf(marked.value)),
      names: computed(() => offered().map(labelFor)),
    }),
    tabChange: (index: number) => show(offered()[index]),
    start,
    chooseDraft,
    delDraft,
  }
}
