import { computed, reactive, ref } from 'vue'
import { asText } from '@/kit/data'
import { failureText } from '@/kit/failure'
import { files } from '@/kit/files'
import { phoneStorage } from '@/kit/storage'
import { UserUtil } from '@/phone/core/http'
import { scenery } from '@/phone/ui/pictures/scenery'

const STORAGE_KEY = 'course_share_customize_bg_img'
/** Whose picture it is: the next rider on this phone doesn't get to see it. */
const OWNER_KEY = `${STORAGE_KEY}_owner`

/** The background of the personalised picture: one of ours, or the rider's own, which is remembered. */
export function useBackground() {
  const defaultImgs = (['dawn', 'night', 'forest', 'dusk'] as const).map(scenery)
  const userId = UserUtil.get()?.userId ?? ''
  const owner = asText(phoneStorage.get(OWNER_KEY)) || userId
  const customizeBgImg = ref(owner === userId ? asText(phoneStorage.get(STORAGE_KEY)) : '')
  /** An index of the default pictures. */
  const choice = ref<number | 'own'>(0)
  const currentBgImg = computed(() =>
    choice.value === 'own' ? customizeBgImg.value : defaultImgs[choice.value],
  )

  /** A picture that can't be saved still serves for this visit. */
  async function uploadImg(temporaryPath: string): Promise<void> {
    customizeBgImg.value = temporaryPath
    choice.value = 'own'
    try {
      const previous = asText(phoneStorage.get(STORAGE_KEY))
      phoneStorage.set(STORAGE_KEY, await files.keep(temporaryPath))
      phoneStorage.set(OWNER_KEY, userId)
      if (previous) await files.remove(previous)
    } catch (reason) {
      console.warn('The background was not saved:', failureText(reason))
    }
  }

  function removeCustomizeBgImg(): void {
    phoneStorage.remove(STORAGE_KEY)
    customizeBgImg.value = ''
    if (choice.value === 'own') choice.value = 0
  }

  return reactive({ defaultImgs, customizeBgImg, choice, currentBgImg, uploadImg, removeCustomizeBgImg })
}
