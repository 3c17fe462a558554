import { computed, shallowRef } from 'vue'
import { bus } from '@/kit/bus'
import { Cancelled } from '@/kit/failure'
import { toast } from '@/kit/feedback'
import { trackLogin } from '@/kit/login'
import { showFailure, useAction, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { UserUtil } from '@/phone/core/http'
import { isEmptyObject } from '@/phone/core/validation'
import { useSessionUser } from '../useSessionUser'
import { modifyUserInfo, saveUserImage } from './api'
import { type Profile, readProfile, savedProfile } from './model'

declare module '@/kit/bus' {
  interface BusEvents {
    /** The rider's name, avatar or another part of the profile is stored, perhaps after its page has closed. */
    profileChanged: []
  }
}

/** The rider's profile and avatar. A change shows at once and ends as the back-end has it. */
export function useProfile() {
  const { userData, showSavedUser, refreshUser } = useSessionUser()
  const stored = useRecord(loadProfile, { quiet: true })
  stored.data = savedProfile(UserUtil.get())
  const unsaved = shallowRef<Partial<Profile>[]>([])
  let lastSave = Promise.resolve(true)

  const formData = computed(() =>
    unsaved.value.reduce<Profile>((all, change) => ({ ...all, ...change }), readProfile(stored.data)),
  )

  async function loadProfile(): Promise<Profile> {
    const user = await refreshUser()
    if (isEmptyObject(user)) throw new Error(t('app.appTip88'))
    return readProfile(user)
  }

  function show(): void {
    void showSavedUser()
    if (!unsaved.value.length) void stored.reload()
  }

  /** Changes go out one after the other. Resolves with whether this one was saved. */
  function saveUserInfo(change: Partial<Profile>): Promise<boolean> {
    unsaved.value = [...unsaved.value, change]
    const isSameLogin = trackLogin()
    lastSave = lastSave.then(() => send(change, isSameLogin))
    return lastSave
  }

  async function send(change: Partial<Profile>, isSameLogin: () => boolean): Promise<boolean> {
    try {
      // Each request carries all fields, and the others may have been changed on another phone.
      const profile = { ...(await loadProfile()), ...change }
      // Whoever has logged in on this phone meanwhile would get this rider's name.
      if (!isSameLogin()) throw new Cancelled()
      await modifyUserInfo(profile)
      stored.data = profile
      bus.emit('profileChanged')
      return true
    } catch (reason) {
      showFailure(reason)
      return false
    } finally {
      await stored.reload()
      unsaved.value = unsaved.value.slice(1)
    }
  }

  const uploadImg = useAction(async (path: string) => {
    const { userId = '' } = UserUtil.get() ?? {}
    const message = await saveUserImage(path)
    UserUtil.clearAvatarCache(userId)
    await UserUtil.setPendingAvatarLocal(path, userId)
    bus.emit('profileChanged')
    toast(message)
  })

  bus.on('profileChanged', show)

  return { userData, stored, formData, show, saveUserInfo, uploadImg }
}
