/*
 * Fills a form from the session and the site's settings, uploads a picture on its own when it is
 * chosen, and sends the name and sex when the member saves. A picture that the network failed is
 * remembered and sent again by the save. Where the member goes next depends on whether the page
 * ends a registration.
 */
import { reactive } from 'vue'
import { asNumber } from '@/kit/data'
import { isUnanswered } from '@/kit/failure'
import { toast } from '@/kit/feedback'
import { toDataUrl } from '@/kit/files'
import { number, record, text } from '@/kit/fields'
import { onBackRequest, usePage } from '@/kit/pages'
import { useAction } from '@/kit/state'
import { t } from '@/kit/text'
import { perfectUserInfo, uploadAvatar } from '@/community/api/profile'
import { routerTo } from '@/community/core/navigation'
import { type InitConfig, useInit, useSession } from '@/community/store'
import { useUnsentForm } from '@/community/ui/inputs/unsentForm'
import { isNickname } from '../model'
import { useSiteConfig } from '../steps'

const FEMALE = 2
const SHOWS_FULL_NAMES = 0
/** A picture is stored as soon as it is chosen. */
const readChoice = record({ nickName: text, sex: number })

/** The signed-in member's picture, name and sex. With `reg=1` it is the last step of a registration. */
export function useProfile() {
  const isRegUser = asNumber(usePage().query.reg)

  const init = useInit()
  const session = useSession()
  const form = reactive({ avatar: '', nickName: '', sex: 0, isNameLocked: false })
  const unsent = useUnsentForm('profile', form, readChoice, { isPrivate: true })
  const site = useSiteConfig(fill)
  /** The picture that shows, if the network failed it. */
  let unsentAvatar = ''

  function fill({ default_avatar, organization_set_data }: InitConfig): void {
    // Without a login there is no member whose data could fill the form.
    if (!session.hasLogin) return
    const { avatar_128, nickname, real_name, sex } = session.userInfo
    const fullName = organization_set_data.organization_show_nickname === SHOWS_FULL_NAMES ? real_name : ''
    form.avatar = avatar_128 || default_avatar
    form.nickName = fullName || nickname
    form.sex = sex
    // Only a full name can be locked. If `real_name` is empty, the nickname is shown and stays
    // editable.
    form.isNameLocked = Boolean(fullName) && init.getHaveEmpower('company_weixin')
    if (!form.isNameLocked) unsent.start()
  }

  function chooseSex(sex: number): void {
    const { default_avatar, default_female_avatar } = init.config
    form.sex = sex
    // During a registration a default picture follows the chosen sex; one that the member already
    // has is left alone.
    if (isRegUser && [default_avatar, default_female_avatar].includes(form.avatar)) {
      form.avatar = sex === FEMALE ? default_female_avatar : default_avatar
    }
  }

  async function sendAvatar(path: string): Promise<void> {
    // Forgets an earlier failure first, so that `save` can't send the old picture over a newer
    // one.
    unsentAvatar = ''
    await uploadAvatar(await toDataUrl(path)).catch((reason) => {
      // The failure is thrown on in either case, but only an unanswered upload is kept for another
      // try.
      if (isUnanswered(reason)) unsentAvatar = path
      throw reason
    })
  }

  const changeAvatar = useAction(async (path: string) => {
    form.avatar = path
    await sendAvatar(path)
    toast(t('login.profile.uploaded'))
  })

  async function goOn(): Promise<void> {
    // The first match wins: the channel guide comes before the recommended users if the site has
    // both turned on.
    if (isRegUser !== 1) await routerTo({ url: '/pages/user/index' })
    else if (init.config.channel_first_page_open) await routerTo({ url: '/packageA/channel/guide-channel' })
    else if (init.config.recommend_at) await routerTo({ url: '/user/login-reg/recommend-user-guide' })
    else session.jumpLoginRedirectUrl()
  }

  const save = useAction(async () => {
    // A locked name can't be corrected, whatever its length.
    if (!form.isNameLocked && !isNickname(form.nickName, init.config))
      return toast(t('login.profile.badName'))
    // This comes before the name and sex: if the picture fails again, they aren't sent and the
    // member stays on the page.
    if (unsentAvatar) await sendAvatar(unsentAvatar)
    toast(await perfectUserInfo(form.nickName.trim(), form.sex))
    unsent.clear()
    return goOn
  })

  onBackRequest((by) => {
    // Leaving gives up the unsent choices, whichever way the request is answered.
    unsent.clear()
    if (isRegUser !== 1 || by === 'program') return true
    // Whoever skips the last step of a registration goes on where it began.
    session.jumpLoginRedirectUrl()
    return false
  })

  return { form, site, chooseSex, changeAvatar, save }
}
