import { computed, type Ref, ref } from 'vue'
import { closeOnBack } from '@/kit/pages'
import type { Turn } from './videos'

/**
 * Shows a video's box in full screen, rotating a wide video. Where the browser refuses full screen,
 * the box covers the window instead. Back leaves full screen.
 */
export function useFullScreen(box: Readonly<Ref<HTMLElement | null>>, isWide: Readonly<Ref<boolean>>) {
  const isFullScreen = ref(false)
  const wantedTurn = ref<Turn>()
  const turn = computed(() => (isFullScreen.value ? (wantedTurn.value ?? (isWide.value ? 90 : 0)) : 0))

  async function enterFullScreen(wanted?: Turn): Promise<void> {
    const element = box.value
    if (!element || isFullScreen.value) return
    wantedTurn.value = wanted
    isFullScreen.value = true
    try {
      await element.requestFullscreen()
    } catch {
      element.popover = 'manual'
      element.showPopover()
    }
  }

  async function leaveFullScreen(): Promise<void> {
    isFullScreen.value = false
    if (box.value) box.value.popover = null
    if (document.fullscreenElement) await document.exitFullscreen()
  }

  /** The user can also enter and leave full screen by the player's button, a key or a gesture. */
  function followScreen(): void {
    isFullScreen.value = document.fullscreenElement !== null
  }

  closeOnBack(
    () => isFullScreen.value,
    () => void leaveFullScreen(),
  )

  return { isFullScreen, turn, enterFullScreen, leaveFullScreen, followScreen }
}
