import { computed, shallowRef, watch, watchEffect } from 'vue'
import { toast } from '@/kit/feedback'
import { flag, readAll } from '@/kit/fields'
import { onUnload, type OpenerChannel, usePage, usePageTimer } from '@/kit/pages'
import { useRecord } from '@/kit/state'
import { tabStorage } from '@/kit/storage'
import { t } from '@/kit/text'
import { getUserComSitePower } from '@/community/api/publishing'
import { getAppBasicConfig } from '@/community/api/site'
import { open } from '@/community/core/routes'
import { useInit, useSession } from '@/community/store'
import { takeHandOver } from '../handOver'
import { isPaid } from '../pay/model'
import { clearTipSettings, loadTipSettings, offerTipSettings } from '../pay/storage'
import {
  audienceIn,
  type PublishSettings,
  settingFields,
  settingRights,
  type SettingsRoute,
} from '../settings/model'
import type { EditorKind } from './editorKinds'
import type { Composition } from './payload'

const RIGHTS_RETRY_MS = 5000

/** The member's rights in an editor, and the way to its settings page and back. */
export function useSettings(kind: EditorKind, composition: Composition) {
  const { form } = composition
  const { query } = usePage()
  const init = useInit()
  const session = useSession()
  const timer = usePageTimer()
  const power = useRecord(() => getUserComSitePower(kind), { quiet: true })
  const basicConfig = useRecord(getAppBasicConfig, { quiet: true })
  const settingsPage = shallowRef<OpenerChannel<SettingsRoute>>()

  const rights = computed(() =>
    settingRights({
      config: init.config,
      power: power.data ?? {},
      hasRewards: flag(basicConfig.data?.reward_open),
      isBoardAnonymous: composition.board.fid !== '' && (form.isAnonymous || form.isAnonymousClassify),
      onlyAnonymity: kind.name === 'answer',
      // Of a video, only its attachments can be sold.
      isSellable: kind.name !== 'video' || form.files.length > 0,
    }),
  )

  async function goMoreSetting(): Promise<void> {
    const isEdit = Boolean(form.editId || form.draftId) || isPaid(form.tipSet)
    if (isEdit) offerTipSettings(form.tipSet)
    const settings: PublishSettings = {
      ...rights.value,
      ...readAll(settingFields, form),
      look_jurisdiction: audienceIn(composition.board.fid, form.look_jurisdiction),
      tipSet: form.tipSet,
      tipType: kind.tipType,
      isEdit,
      editorShow: kind.name === 'post' && form.editId !== '',
      hasBoard: composition.board.fid !== '',
      is_show_dep: init.getHaveEmpower('company_weixin') && session.userInfo.is_show_dep,
      at_friend_all: power.data?.at_friend_all ?? false,
    }
    tabStorage.set(kind.settings.given, settings)
    // The editor's query lets a reload find its way back to the text and its board.
    settingsPage.value = await open(kind.settings.route, { query })
    settingsPage.value.on('change', takeSettings)
  }

  /** Takes every change at once, so that the backup holds it with the text that it is for. */
  function takeSettings(): void {
    const returned = takeHandOver(kind.settings.returned)
    if (returned) Object.assign(form, readAll(settingFields, returned))
    if (returned && kind.name === 'answer') form.is_support_reply_nameless ||= form.isNameless
    form.tipSet = loadTipSettings() ?? form.tipSet
  }

  function loadRights(): void {
    for (const needed of [power, basicConfig]) if (!needed.data) void needed.reload()
  }

  /** Takes what the settings pages have left, and asks again for rights that failed to load. */
  function refresh(): void {
    takeSettings()
    loadRights()
  }

  // Whether rewards are allowed may be known later than the rest.
  watchEffect(() => settingsPage.value?.emit('rights', rights.value))

  // Without an answer, mentions, attachments and settings would be missing.
  watch(
    () => [power, basicConfig].some(({ failure, remedy }) => failure !== undefined && !remedy),
    (hasFailed) => hasFailed && timer.after(RIGHTS_RETRY_MS, loadRights),
  )

  watch(
    () => audienceIn(composition.board.fid, form.look_jurisdiction) !== form.look_jurisdiction,
    (isOpened) => isOpened && toast(t('editor.audience.opened')),
  )

  // An editor that was killed has left its price and its settings behind.
  clearTipSettings()
  tabStorage.remove(kind.settings.returned)
  onUnload(clearTipSettings)

  return {
    power,
    /** Not before the rights are there: the settings page shows the rows that it has been opened with. */
    isOpenSetting: computed(() => power.data !== undefined && Object.values(rights.value).includes(true)),
    goMoreSetting,
    refresh,
  }
}
