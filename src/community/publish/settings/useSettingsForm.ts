/*
 * Holds the publishing settings between an editor and its settings page. They are read once from
 * the `given` entry of `tabStorage`; changes go back through the `returned` entry, with a `change`
 * message telling the editor to look. The price takes another path: the tip page stores it, and it
 * is read again whenever this page shows. Rights travel the other way, from the editor over the
 * same channel.
 */
import { computed, reactive, watch } from 'vue'
import { choose } from '@/kit/feedback'
import { readAll } from '@/kit/fields'
import { onLoad, onShow, useChannel, usePage } from '@/kit/pages'
import { tabStorage } from '@/kit/storage'
import { t } from '@/kit/text'
import { joinNames, unitAfter } from '@/community/core/format'
import { wayBack } from '@/community/core/navigation/back'
import { open, replace } from '@/community/core/routes'
import { useInit } from '@/community/store'
import { editorKinds } from '../editor/editorKinds'
import { isPaid, unitsOf } from '../pay/model'
import { loadTipSettings } from '../pay/storage'
import { entriesOf } from '../people/model'
import { pickInOrganisation, Purpose } from '../people/pick'
import { AUDIENCES, audiencesFor, readSettings, settingFields, type SettingsRoute } from './model'

/** The settings of the editor that this page's route belongs to. Every change is left for it at once. */
export function useSettingsForm() {
  const { route, query, hasOpener } = usePage()
  const channel = useChannel<SettingsRoute>()
  const init = useInit()
  // The page's route comes without a leading slash and the kinds' routes have one. A route that
  // matches no kind gets the settings of `answer`.
  const kind =
    Object.values(editorKinds).find(({ settings }) => settings.route === `/${route}`) ?? editorKinds.answer
  const settings = reactive(readSettings(tabStorage.get(kind.settings.given)))

  const units = computed(() => unitsOf(init.config.com_thread_pay_score_name, init.config.token_name))
  const invited = computed(() => ({ users: settings.seeUserList, departments: settings.seeDepartMentList }))

  // Without payment it reads "not set". Payment that lacks an amount or a unit for its `payType`
  // is marked as an error, so that a half-made price stands out.
  const price = computed(() => {
    const { tipSet } = settings
    const unit = units.value[tipSet.payType]
    if (!isPaid(tipSet)) return { value: t('editor.settings.notSet') }
    if (tipSet.amount && unit) return { value: `${tipSet.amount} ${unitAfter(tipSet.amount, unit)}` }
    return { value: t('editor.settings.unfinished'), tone: 'error' as const }
  })

  // Chosen people go before the level: if there are names, they are shown as a note and
  // `look_jurisdiction` is not. A level outside `AUDIENCES` gives an empty note.
  const audience = computed(() => {
    const note = joinNames(entriesOf(invited.value).map(({ name }) => name))
    const name = AUDIENCES[settings.look_jurisdiction]
    return note || !name ? { note } : { value: t(`editor.audience.${name}`) }
  })

  // The index from the list counts within `offered`, which may lack "board" or end in "chosen", so
  // it is turned into a name before it becomes a level. Dismissing the list gives -1, hence no
  // name and no change.
  async function chooseAudience(): Promise<void> {
    const offered = audiencesFor(settings)
    const entries = offered.map((name) => t(`editor.audience.${name}`))
    const chosen = offered[(await choose({ title: t('editor.settings.audience'), entries })) ?? -1]
    if (!chosen) return
    const people =
      chosen === 'chosen'
        ? await pickInOrganisation(Purpose.audience, invited.value, settings.at_friend_all)
        : { users: [], departments: [] }
    // Leaving the picker without confirming keeps both the old level and the old lists.
    if (!people) return
    // A plain level comes with empty lists, which matters because leftover names would go on
    // restricting the post.
    if (chosen !== 'chosen') settings.look_jurisdiction = AUDIENCES.indexOf(chosen)
    // Confirming nobody must not open a private post to everybody.
    else if (entriesOf(people).length) settings.look_jurisdiction = 0
    settings.seeUserList = people.users
    settings.seeDepartMentList = people.departments
  }

  async function toSetTipPage(): Promise<void> {
    // `units` is indexed by `payType`; the tip page is handed just the entries at 1 and 2.
    const [, pointUnit, tokenUnit] = units.value
    const edit = settings.isEdit ? 1 : undefined
    await open('/packageB/tip-set/index', {
      query: { type: settings.tipType, pointUnit, tokenUnit, edit, ...wayBack() },
    })
  }

  // The synchronous flush stores a change before the assignment returns, so nothing is lost if the
  // page closes right after it. Storing comes before the message, so the editor finds the new
  // values when it hears of them.
  watch(
    () => readAll(settingFields, settings),
    (changed) => {
      tabStorage.set(kind.settings.returned, changed)
      channel.emit('change')
    },
    { flush: 'sync' },
  )
  // `tipSet` isn't among `settingFields`, so the watcher above doesn't report it and the message
  // is sent here. With nothing stored, the present price stays.
  onShow(() => {
    settings.tipSet = loadTipSettings() ?? settings.tipSet
    channel.emit('change')
  })
  // Some may become known only now.
  channel.on('rights', (rights) => Object.assign(settings, rights))
  // After a reload no editor lies below to take a change; the editor gets its text and settings from its backup.
  onLoad(() => hasOpener || replace(kind.route, { query }))

  return { settings, price, audience, chooseAudience, toSetTipPage }
}
