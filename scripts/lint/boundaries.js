/*
 * An ESLint rule that judges an import by two places, that of the importing file and that of its
 * target. `check` hands both to `violationOf`, which resolves the source to a path, has `locate`
 * split each path into area, folder and level, and returns the first line that is crossed. An
 * import gets one message at most, so the order of the tests in `violationOf` decides which.
 */
import { dirname, join, relative, sep } from 'node:path'

const ROOT = join(import.meta.dirname, '../..')

/** An app's shared folders, from the lowest up. Each may use those before it; features may use them all. */
const LAYERS = { phone: ['core', 'store', 'ui'], community: ['core', 'api', 'store', 'ui'] }

/** "src/phone/trips/list/TripCard.vue" lies in the area "phone" and its folder "trips". */
function locate(path) {
  const [top, area, folder, ...inner] = relative(ROOT, path).split(sep)
  if (top !== 'src') return { area: top }
  const layers = LAYERS[area]
  if (!layers) return { area }
  const isFeature = !layers.includes(folder)
  // In the phone "core" has level 0 and "ui" 2, while a feature gets 3, so one feature never
  // counts as above another.
  return { area, folder, inner, isFeature, level: isFeature ? layers.length : layers.indexOf(folder) }
}

/**
 * A bare package name gives undefined, and its import passes unchecked.
 */
function resolveImport(file, source) {
  if (source.startsWith('@/')) return join(ROOT, 'src', source.slice(2))
  return source.startsWith('.') ? join(dirname(file), source) : undefined
}

/**
 * An import of the folder itself leaves `inner` empty, which joins to ''.
 */
const isIndex = ({ inner }) => ['', 'index', 'index.ts'].includes(inner.join('/'))
const isStore = ({ folder, inner = [] }) =>
  folder === 'store' || /(^s|S)tore(\.ts)?$/.test(inner.at(-1) ?? '')
const isBelowPage = (file) => file.endsWith('.vue') && !file.endsWith('Page.vue')

/** The id of the message for an import that crosses a line. */
function violationOf(file, source, isTypeOnly) {
  const target = resolveImport(file, source)
  if (!target) return undefined
  const [from, to] = [locate(file), locate(target)]

  if (to.area === 'sandbox') return 'sandbox'
  if (to.area !== from.area && to.area !== 'kit') return from.area === 'kit' ? 'kit' : 'otherApp'
  if (to.area === from.area && to.folder !== from.folder) {
    if (to.level > from.level) return 'upwards'
    if (to.isFeature && !isIndex(to)) return 'innerFile'
  }
  if (isStore(to) && isBelowPage(file) && !isTypeOnly) return 'store'
  const isLeaving = to.area !== from.area || to.folder !== from.folder
  return isLeaving && source.startsWith('.') ? 'relative' : undefined
}

/** Holds who may know whom. It resolves paths, so "../" gets no further than "@/". */
export default {
  meta: {
    type: 'problem',
    schema: [],
    messages: {
      sandbox: 'The app never imports its stand-ins.',
      kit: 'The kit knows neither app.',
      otherApp: 'The apps meet only in messages.',
      upwards: 'Shared code imports only from the layers below it, and never from a feature.',
      innerFile: "Use the other feature's index.ts.",
      store: 'Only pages read a store: pass this down as a prop (in the community, or ask `viewer`).',
      relative: 'Write a path that leaves this folder from "@/".',
    },
  },
  create(context) {
    function check({ source, importKind, exportKind }) {
      // `export const a = 1` has no source, and a computed `import(name)` has no text to judge.
      if (typeof source?.value !== 'string') return
      const messageId = violationOf(context.filename, source.value, (importKind ?? exportKind) === 'type')
      if (messageId) context.report({ node: source, messageId })
    }
    return { 'ImportDeclaration, ImportExpression, ExportNamedDeclaration, ExportAllDeclaration': check }
  },
}
