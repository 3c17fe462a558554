import { onScopeDispose, type Ref, ref, watch } from 'vue'
import { onDvrHeartbeat } from '../camera/heartbeat'
import { ensureRecording } from '../camera/playbackMode'
import { useDvrStore } from '../store'

/** Sees to it that a connected camera records while the page shows. True if it may not. */
export function useRecordingCheck(pageAlive: Readonly<Ref<boolean>>): Readonly<Ref<boolean>> {
  const dvr = useDvrStore()
  const isNotRecording = ref(false)

  async function check(): Promise<void> {
    if (!pageAlive.value || !dvr.isConnected) return
    isNotRecording.value = !(await ensureRecording(dvr.serverUrl, { reason: 'index.contact' }))
  }

  watch(() => pageAlive.value && dvr.isConnected, check)
  // A camera that hasn't confirmed it is asked again with every beat.
  onScopeDispose(onDvrHeartbeat('ok', check))

  return isNotRecording
}
