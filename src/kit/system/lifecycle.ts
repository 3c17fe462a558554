import { computed, ref, watch } from 'vue'
import { simulation } from '@/kit/devices/simulation'
import { Emitter } from '@/kit/emitter'
import { WITH_STAND_INS } from '@/kit/standIns'

const events = new Emitter<{ show: []; hide: []; newArguments: [] }>()

const isDocumentHidden = ref(document.hidden)
const coverings = ref(0)
const isHidden = computed(() => isDocumentHidden.value || coverings.value > 0)

document.addEventListener('visibilitychange', followDocument)
// A page restored from the back-forward cache doesn't always fire `visibilitychange`.
addEventListener('pageshow', followDocument)

function followDocument(): void {
  isDocumentHidden.value = document.hidden
}

watch(isHidden, (hidden) => events.emit(hidden ? 'hide' : 'show'), { flush: 'sync' })

/** Reactive. */
export const isAppHidden = (): boolean => isHidden.value

export function onAppShow(listener: () => void): () => void {
  return events.on('show', listener)
}

export function onAppHide(listener: () => void): () => void {
  return events.on('hide', listener)
}

/** Puts the app in the background, as another app or a system screen does. Returns the function that undoes it. */
export function coverApp(): () => void {
  let isCovered = true
  coverings.value++
  return () => {
    if (isCovered) coverings.value--
    isCovered = false
  }
}

/** What the app was started with: a widget's or another app's link. */
export interface LaunchArguments {
  link: string
}

let launch: LaunchArguments = { link: WITH_STAND_INS ? simulation.nextLink : '' }
// The link is used once: a reload starts without it.
if (WITH_STAND_INS) simulation.nextLink = ''

export function launchArguments(): LaunchArguments {
  return launch
}

/** A link reopened the running app. */
export function onNewArguments(listener: (launch: LaunchArguments) => void): () => void {
  return events.on('newArguments', () => listener(launch))
}

export function openWithLink(link: string): void {
  launch = { link }
  events.emit('newArguments')
}
