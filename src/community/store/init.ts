import { defineStore } from 'pinia'
import { computed, ref, shallowRef } from 'vue'
import type { DataRecord } from '@/kit/data'
import { readAll, readGiven } from '@/kit/fields'
import { webStorage } from '@/kit/storage'
import { getInitConfig } from '@/community/api/site'
import { getShowModal } from '@/community/core/navigation'
import { configFields, emptyConfig, type InitConfig, lookFields } from './initConfig'

export type { InitConfig } from './initConfig'

/** The launch and the first page ask for the configuration at nearly the same time, and share one request. */
const SHARE_REQUEST_MS = 3000

/** Kept for the next start: the first posts don't wait for the configuration, and would change before the reader's eyes. */
const LOOK = 'siteLook'

/** The site's configuration, as set in the back office. */
export const useInit = defineStore('init', () => {
  const config = shallowRef<InitConfig>({
    ...emptyConfig(),
    ...readAll(lookFields, webStorage.get(LOOK)),
  })
  const isLoaded = ref(false)
  let request: Promise<void> | undefined
  let token: unknown

  /** Merges the back-end's fields into the configuration. A nested record is replaced whole. */
  function setInitConfig(data: DataRecord): void {
    change({ ...data, ...readGiven(configFields, data) })
  }

  const change = (fields: Partial<InitConfig>) => void (config.value = { ...config.value, ...fields })

  async function load(): Promise<void> {
    const sentToken = webStorage.get('token')
    setInitConfig(await getInitConfig())
    token = sentToken
    isLoaded.value = true
    webStorage.set('thirdPartyAccessSwitch', config.value.third_party_access_switch)
    webStorage.set('thirdPartyLoginUrl', config.value.third_party_login_url)
    webStorage.set(LOOK, readAll(lookFields, config.value))
  }

  function updateInitConfig(): Promise<void> {
    const forget = () => void (request = undefined)
    if (!request) {
      request = load()
      request.then(() => setTimeout(forget, SHARE_REQUEST_MS), forget)
    }
    return request
  }

  /** False if it was asked for before this login: `user_popup`, each member's own choice, is then somebody else's. */
  const isForViewer = (): boolean => token === webStorage.get('token')

  const getHaveEmpower = (feature: string): boolean => config.value.open_list.includes(feature)

  /**
   * Whether all the given features are on. If one is off, tells the user and goes to the home page. While the
   * configuration is unknown, the back-end is the one to refuse.
   */
  function getHaveEmpowerModal(features: string | Record<string, string>): boolean {
    const wanted = typeof features === 'string' ? [features] : Object.values(features)
    const isOpen = !isLoaded.value || wanted.every(getHaveEmpower)
    if (!isOpen) void getShowModal()
    return isOpen
  }

  return {
    config,
    isLoaded,
    hasInvitations: computed(() => config.value.invite_open && config.value.is_invite),
    basicConfig: computed(() => config.value),
    MembershipSetting: computed(() => {
      const { membership_is_open, membership_card_tag } = config.value
      return { membership_is_open, membership_card_tag }
    }),
    empowerList: computed(() => config.value.open_list),
    /** Whether each way of paying is on, by its type. */
    getPaySetting: computed(() =>
      Object.fromEntries(config.value.pay_set.map(({ type, status }) => [type, status])),
    ),
    setInitConfig,
    setUserPopup: (user_popup: boolean) => change({ user_popup }),
    setUserRecommendOpen: (user_recommend_open: boolean) => change({ user_recommend_open }),
    isForViewer,
    updateInitConfig,
    updateChannelConfig: updateInitConfig,
    getHaveEmpower,
    getHaveEmpowerModal,
    getXcxVideoSetting: (): boolean => config.value.xcx_video,
  }
})
