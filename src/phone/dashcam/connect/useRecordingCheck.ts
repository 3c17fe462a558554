import { onScopeDispose, type Ref, watch } from 'vue'
import { onDvrHeartbeat } from '../camera/heartbeat'
import { ensureRecording } from '../camera/playbackMode'
import { useDvrStore } from '../store'

/** Sees to it that a connected camera records while the page shows. */
export function useRecordingCheck(pageAlive: Readonly<Ref<boolean>>): void {
  const dvr = useDvrStore()

  function check(): void {
    if (pageAlive.value && dvr.isConnected) void ensureRecording(dvr.serverUrl, { reason: 'index.contact' })
  }

  watch(() => pageAlive.value && dvr.isConnected, check)
  // A camera that hasn't confirmed it is asked again with every beat.
  onScopeDispose(onDvrHeartbeat('ok', check))
}
