import { readonly, ref } from 'vue'
import { usePageTimer } from '@/kit/pages'

const MIN_WAVES_MS = 2200
const MAX_WAVES_MS = 4200
const REVEAL_MS = 1380

/** The way from the cover into the report. The waves wait for the report, but only so long. */
export function useWaveTransition(fetchReport: () => Promise<unknown>) {
  const { after } = usePageTimer()
  const stage = ref<'cover' | 'waves' | 'reveal' | 'report'>('cover')
  const wait = (ms: number) => new Promise<void>((resolve) => after(ms, resolve))

  async function openReport(): Promise<void> {
    if (stage.value !== 'cover') return
    stage.value = 'waves'
    await Promise.all([wait(MIN_WAVES_MS), Promise.race([fetchReport(), wait(MAX_WAVES_MS)])])
    stage.value = 'reveal'
    await wait(REVEAL_MS)
    stage.value = 'report'
  }

  return { stage: readonly(stage), openReport }
}
