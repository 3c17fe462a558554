import { build, type Plugin, type ResolvedConfig } from 'vite'

const SCRIPT = /<script type="module" src="\/([^"]+)" data-inline><\/script>/

/** Puts a small script and its styles into their document, which then needs nothing more from the network. */
export function inlined(): Plugin {
  let config: ResolvedConfig

  return {
    name: 'inlined',
    apply: 'build',
    configResolved(resolved) {
      config = resolved
    },
    transformIndexHtml: {
      order: 'pre',
      async handler(html) {
        const [tag, entry] = SCRIPT.exec(html) ?? []
        if (!tag || !entry) return html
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
        return html
          .replace(tag, () => `<script>${script}</script>`)
          .replace('</head>', () => `<style>${styles}</style></head>`)
      },
    },
  }
}
