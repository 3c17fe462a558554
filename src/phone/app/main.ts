/*
 * Starts the app in an order that its steps depend on. Storage and stores come first, then the
 * first screen's requests, which travel while the pages are built, and the services start just
 * before mounting. The start outline goes last.
 */
import { createPinia, setActivePinia } from 'pinia'
import { createApp } from 'vue'
import '@/kit/look'
import { tendMissingPictures } from '@/kit/media/missingPictures'
import { createPages, onEveryPage } from '@/kit/pages'
import { setRemedies } from '@/kit/state'
import { openProtectedStorage } from '@/kit/storage/protected'
import { texts } from '@/kit/text'
import { afterPaint } from '@/kit/views/measure'
import { chooseLanguage } from '@/phone/core/language'
import { followSession } from '@/phone/core/http'
import { VEHICLE_TAB } from '@/phone/core/routes'
import { useLiveDataStore } from '@/phone/store/liveData'
import { installDevTools, takePresetLogin } from './devTools'
import { gatherPages, titleTranslator } from './gather'
import { askFirst, launch } from './launch'
import { findRemedy } from './remedies'
import { tabs } from './tabs'

chooseLanguage()
tendMissingPictures()
setRemedies(findRemedy)
await openProtectedStorage()
takePresetLogin()
followSession()
const stores = createPinia()
// askFirst uses the stores outside any component, so they must be active before the app exists.
setActivePinia(stores)
askFirst()

const routes = gatherPages()
const pages = createPages({
  routes,
  tabs,
  entry: VEHICLE_TAB,
  topLevel: [],
  translate: titleTranslator(routes),
})
const app = createApp(pages).use(stores).use(texts)
installDevTools(app)
launch()
app.mount('#app')

// The outline makes way for the vehicle tab. Another first page may be slow to load, and shows that itself.
const removeOutline = () => document.querySelector('.start')?.remove()
// Whichever comes first, a shown page or the end of the brief wait, removes the outline; the
// second call finds nothing and does nothing.
onEveryPage({ show: removeOutline })
await useLiveDataStore().waitBriefly()
await afterPaint()
removeOutline()
