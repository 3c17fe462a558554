import { useAction } from '@/kit/state'
import { t } from '@/kit/text'
import { UserUtil } from '@/phone/core/http'
import { open } from '@/phone/core/routes'
import { withinPhrase } from '../wording'
import type { Profile } from './model'

/** By rider: a nickname that couldn't be saved, or was being typed when the session expired. It is offered again. */
const unsaved = new Map<string, string>()

/** Returns the action that lets the rider edit the nickname. */
export function useNickName(current: () => string, save: (change: Partial<Profile>) => Promise<boolean>) {
  const { userId = '' } = UserUtil.get() ?? {}

  async function saveNickName(nickName: string): Promise<void> {
    unsaved.set(userId, nickName)
    // A newer one may be on its way by then.
    if ((await save({ nickName })) && unsaved.get(userId) === nickName) unsaved.delete(userId)
  }

  return useAction(async () => {
    const fieldName = t('app.nickname')
    const fieldData = { fieldName, fieldTip: t('app.appInputTip', { str: withinPhrase(fieldName) }) }
    const editor = await open('/pages/baseInfo/setValuePage/setValuePage', {
      messages: { getFieldData: { fieldData, defaultValue: unsaved.get(userId) ?? current() } },
    })
    editor.on('saveEvent', (text) => void saveNickName(text))
    editor.on('interrupted', (text) => unsaved.set(userId, text))
  })
}
