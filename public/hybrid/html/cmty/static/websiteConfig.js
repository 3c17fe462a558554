// Runs before the app: which back-end it talks to, and in which language. Every deployment sets its own hosts and tokens.

const sites = {
  prod: {
    baseBackEndUrl: `${location.origin}/`,
    baseFrontEndUrl: `${location.origin}/hybrid/html/cmty/#/`,
    basePCFrontEndUrl: '',
    configPlatformToken: 'Qa7TfUe2WpKd9Lr4Xs1ZcVb8Nm3Hj6Gy0Ei5Rt+Oo/Pw7Uq2Ia9Sd4Fg1Kh8Jl3M',
    configAiAccess: 'stand-in',
  },
  test: {
    baseBackEndUrl: `${location.origin}/`,
    baseFrontEndUrl: `${location.origin}/hybrid/html/cmty/#/`,
    basePCFrontEndUrl: '',
    configPlatformToken: 'Bv3Kq9Zw1Xe7Rt5Yu2Io8Pa6Sd4Fg0Hj3Kl7Zx9Cv1Bn5Mq2We8Rt4Yu6Io0Pa+S',
    configAiAccess: 'stand-in',
  },
}

/** The parameters behind the first "?". A value ends at a second "="; a stray "%" leaves the text as it is. */
window.my____extractQueryParams = (text) => {
  const decode = (part) => {
    try {
      return decodeURIComponent(part)
    } catch {
      return part
    }
  }
  const start = text.indexOf('?')
  const pairs = start < 0 ? [] : text.slice(start + 1).split('&')
  const entries = pairs.map((pair) => pair.split('=')).filter(([key]) => key)
  return Object.fromEntries(entries.map(([key, value = '']) => [decode(key), decode(value)]))
}

/** Storage may be full or denied; the community then starts without it. */
function tryStorage(use) {
  try {
    return use(localStorage)
  } catch {
    return undefined
  }
}

/** What a rider has typed or set must outlast a new login, and nobody is counted as a new user twice. */
const kept = [
  'unsentTexts',
  'unsentPrivateTexts',
  'userRecommendOpen',
  'is_new_user',
  'active_user_time',
].map((key) => `web:${key}`)

/** Only the community's own items: the phone app shares this storage. */
function emptyStorage(storage) {
  const isOwn = (key) => key.startsWith('web:') || ['APP_ENV', 'APP_LANG', 'custom_logo'].includes(key)
  Object.keys(storage)
    .filter((key) => isOwn(key) && !kept.includes(key))
    .forEach((key) => storage.removeItem(key))
}

/** Whether the app has left for an outside page, such as a payment's, that leads back here. Counts once. */
function takeReturnMark(storage) {
  const isMarked = storage.getItem('web:expectsReturn') !== null
  storage.removeItem('web:expectsReturn')
  return isMarked
}

const isFramed = window.parent !== window

/** Whether the phone app has framed this very address. An outside page that its frame has shown may lead here, too. */
function isOpenedByPhone() {
  const { frameElement } = window
  if (frameElement) return Boolean(frameElement.phoneSide?.hasOpened(location.href))
  // On a development server, the phone app may have another origin, which hides its frame.
  return isFramed && document.currentScript?.dataset.development === 'true'
}

function readSurroundings() {
  const isOpened = isOpenedByPhone()
  const given = window.my____extractQueryParams(location.hash)
  // A link must not lead a visitor to another site: only the phone app names it.
  if (!isOpened) delete given.APP_ENV
  // The running app has dropped both from its address: after a reload or a return they are as they were.
  const isResumed = tryStorage(takeReturnMark) || history.state !== null || !location.hash
  const isKept = (isResumed || (isFramed && !isOpened)) && !given.APP_ENV
  const stored = isKept && tryStorage(({ APP_ENV, APP_LANG }) => ({ APP_ENV, APP_LANG }))
  const known = { ...stored, ...given }
  const surroundings = { APP_ENV: known.APP_ENV || 'prod', APP_LANG: known.APP_LANG || 'zh-CN' }
  // Other documents of the same site may be open.
  tryStorage((storage) => {
    const isOtherSite = given.APP_ENV && storage.APP_ENV && given.APP_ENV !== storage.APP_ENV
    if (isOtherSite) emptyStorage(storage)
  })
  return surroundings
}

Object.assign(window, readSurroundings())
tryStorage((storage) => {
  storage.setItem('APP_ENV', window.APP_ENV)
  storage.setItem('APP_LANG', window.APP_LANG)
})
console.info('APP_ENV', window.APP_ENV, 'APP_LANG', window.APP_LANG)

window.websiteConfig = window.APP_ENV.startsWith('test') ? sites.test : sites.prod
