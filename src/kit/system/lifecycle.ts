import { computed, ref, watch } from 'vue'
import { simulation } from '@/kit/devices/simulation'
import { Emitter } from '@/kit/emitter'

const events = new Emitter<{ show: []; hide: []; newArguments: [] }>()

const isDocumentHidden = ref(document.hidden)
const coverings = ref(0)
const isHidden = computed(() => isDocumentHidden.value || coverings.value > 0)

document.addEventListener('visibilitychange', followDocument)
// A document that comes back from the browser's cache doesn't always say that it is visible.
addEventListener('pageshow', followDocument)

function followDocument(): void {
  isDocumentHidden.value = document.hidden
}

watch(isHidden, (hidden) => events.emit(hidden ? 'hide' : 'show'), { flush: 'sync' })

export function onAppShow(listener: () => void): () => void {
  return events.on('show', listener)
}

export function onAppHide(listener: () => void): () => void {
  return events.on('hide', listener)
}

/** Another app, or one of the phone's own screens, lies over this one until the answer is called. */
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

let launch: LaunchArguments = { link: simulation.nextLink }
// A reload is a start of its own, without a link.
simulation.nextLink = ''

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
