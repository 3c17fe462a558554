import { build, type Plugin, type ResolvedConfig } from 'vite'

const SCRIPT = /<script type="module" src="\/([^"]+)" data-inline><\/script>/
/** What the bundler adds for the document's own entry, although nothing is left in it. */
const ENTRY_TAGS = /\s*<(script|link) [^>]*\bcrossorigin [^>]*>(<\/script>)?/g

/** The file with which the bundler starts an app, and where it lies. */
const ENTRY = /<script type="module" crossorigin src="([^"]*\/)(assets\/[^"]+)"><\/script>/

/**
 * Puts a small script and its styles into their document, where they wait for nothing from the network. So does the line
 * that starts the app: a browser asks for six files at a time, and as a seventh it would hold back the first paint.
 */
export function inlined(): Plugin {
  let config: ResolvedConfig
  const documents: string[] = []

  return {
    name: 'inlined',
    apply: 'build',
    configResolved(resolved) {
      config = resolved
    },
    transformIndexHtml: {
      order: 'pre',
      async handler(html, { path }) {
        const [tag, entry] = SCRIPT.exec(html) ?? []
        if (!tag || !entry) return html
        const isAll = !html.replace(tag, '').includes('<script type="module"')
        if (isAll) documents.push(path.slice(1))
        const built = await build({
          configFile: false,
          logLevel: 'warn',
          resolve: { alias: config.resolve.alias },
          build: {
            write: false,
            target: config.build.target,
            rollupOptions: { checks: config.build.rollupOptions.checks },
            lib: { entry, formats: ['iife'], name: 'own' },
          },
        })
        const files = [built].flat().flatMap((result) => ('output' in result ? result.output : []))
        const script = files.map((file) => (file.type === 'chunk' ? file.code : '')).join('')
        const styles = files.map((file) => (file.type === 'asset' ? file.source : '')).join('')
        const inline = html.replace(tag, () => `<script>${script}</script>`)
        return styles ? inline.replace('</head>', () => `<style>${styles}</style></head>`) : inline
      },
    },
    generateBundle: {
      order: 'post',
      handler(_, bundle) {
        for (const document of Object.values(bundle)) {
          if (document.type !== 'asset' || !document.fileName.endsWith('.html')) continue
          const html = String(document.source)
          if (documents.includes(document.fileName)) {
            document.source = html.replace(ENTRY_TAGS, '')
            continue
          }
          const [tag = '', root, file = ''] = ENTRY.exec(html) ?? []
          const entry = bundle[file]
          if (entry?.type !== 'chunk') this.error(`${document.fileName} has no script to put into it.`)
          const code = entry.code.replaceAll('"./', `"${root}assets/`)
          document.source = html.replace(tag, () => `<script type="module">${code}</script>`)
        }
      },
    },
  }
}
