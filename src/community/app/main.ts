import './firstRequest'
import { createPinia } from 'pinia'
import { createApp, h } from 'vue'
import { bus } from '@/kit/bus'
import { loadAhead } from '@/kit/loadAhead'
import '@/kit/look'
import { tendMissingPictures } from '@/kit/media/missingPictures'
import { createPages } from '@/kit/pages'
import { WITH_STAND_INS } from '@/kit/standIns'
import { setFailureHandler, setRemedies } from '@/kit/state'
import { documentTexts } from '@/kit/storage'
import { systemInfo } from '@/kit/system'
import { t, texts } from '@/kit/text'
import { host } from '@/kit/webview'
import { standby } from '@/community/auto-login'
import { answerPhone } from '@/community/core/appBridge'
import { TOP_LEVEL_ROUTES } from '@/community/core/routes'
import { loginRemedy, showFailure } from '@/community/ui/failure/index'
import { useSession } from '@/community/store'
import '@/community/ui/theme.css'
import { gatherPages, loadPageTables } from './gather'
import { launch } from './launch'
import { MessageBanner } from './messageBanner'
import { chooseLanguage, showPageIcon } from './document'
import { followPages } from './visits'

setFailureHandler(showFailure)
setRemedies(loginRemedy)
chooseLanguage()
tendMissingPictures()
addEventListener('load', showPageIcon)

const pages = createPages({
  routes: gatherPages(),
  entry: 'pages/index/index',
  topLevel: TOP_LEVEL_ROUTES.map((route) => route.slice(1)),
  translate: t,
})
const app = createApp(() => [h(pages), h(MessageBanner)])
  .use(createPinia())
  .use(texts)
// Inside the phone app, the phone's own panel is used.
if (WITH_STAND_INS && documentTexts.get('APP_ENV')?.startsWith('test') && !host.isPhone()) {
  void import('@/kit/panel').then(({ installPanel }) => installPanel(app))
}

/** The member's own posts show the name and the picture of the moment. */
async function renewViewer(): Promise<void> {
  const session = useSession()
  await session.updateUserInfo()
  const { uid, nickname, avatar, avatar_64, avatar_128 } = session.userInfo
  if (uid) bus.emit('authorChanged', uid, { nickname, avatar, avatar_64, avatar_128 })
}

// The first posts need the width. Measured among them, it would lay out the page once more.
void systemInfo().windowWidth
followPages()
answerPhone({ onPageShow: () => void renewViewer() })
bus.on('initUserInfo', () => void renewViewer())
bus.on('pulledDown', () => bus.emit('reloadImg'))
app.mount('#app')
const launched = standby ? standby.opened.then(launch) : launch()
// The other pages' tables load after the first posts, and before most first taps. A tap that is sooner loads them.
void launched.then(() => loadAhead(loadPageTables))
