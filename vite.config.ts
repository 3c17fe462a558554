import { resolve } from 'node:path'
import vue from '@vitejs/plugin-vue'
import icons from 'unplugin-icons/vite'
import { defineConfig } from 'vitest/config'
import { compileHints } from './scripts/plugins/compileHints.ts'
import { emoji } from './scripts/plugins/emoji.ts'
import { featureTexts } from './scripts/plugins/featureTexts.ts'
import { iconFonts } from './scripts/plugins/iconFonts.ts'
import { inlined } from './scripts/plugins/inlined.ts'
import { rpx } from './scripts/plugins/rpx.ts'
import { sizesWithoutPaths } from './scripts/plugins/sizesWithoutPaths.ts'
import { standInKeys } from './scripts/plugins/standInKeys.ts'
import { startChunks } from './scripts/plugins/startChunks.ts'
import { withoutStandIns } from './scripts/plugins/withoutStandIns.ts'
import * as communityIcons from './src/community/ui/icons/families.ts'

/** WeChat's browser draws this one itself. */
const compilerOptions = { isCustomElement: (tag: string) => tag === 'wx-open-launch-app' }

export default defineConfig({
  base: './',
  resolve: {
    alias: {
      '@': resolve('src'),
      // The style sheet of Vant's icons, as its own parts import it.
      '../../icon/index.css': resolve('src/kit/look/vantIcons.css'),
    },
  },
  plugins: [
    vue({ template: { compilerOptions }, features: { optionsAPI: false } }),
    icons({ compiler: 'vue3', scale: 0 }),
    emoji(),
    featureTexts(),
    iconFonts(communityIcons),
    inlined(),
    sizesWithoutPaths(),
    withoutStandIns(),
    standInKeys(),
    compileHints(/^(common|phone|community)(-kit)?$/),
  ],
  css: { postcss: { plugins: [rpx()] } },
  build: {
    target: 'es2022',
    manifest: true,
    modulePreload: { polyfill: false },
    rollupOptions: {
      checks: { bundlerTimings: false },
      input: ['index.html', 'hybrid/html/cmty/index.html', 'hybrid/html/loading/loading.html'],
      output: {
        codeSplitting: {
          groups: [
            ...startChunks({ phone: 'src/phone/app/main.ts', community: 'src/community/app/main.ts' }),
            // In one file they keep their order, in which a component overrides those that it uses.
            { name: 'styles', test: /\.css$/, minShareCount: 2 },
          ],
          // Hundreds of small files that pages share would cost many round trips. They go into each page's own.
          inlineChunks: { maxSize: 27_500, maxDuplicatedSize: 800_000 },
        },
      },
    },
  },
  test: {
    include: ['{src,sandbox,scripts}/**/*.test.ts'],
    environment: 'happy-dom',
    setupFiles: 'scripts/browserGlobals.ts',
    // Each file has a context of its own in a process that goes on: starting one for each takes four times as long.
    pool: 'vmForks',
    // With a single process, all files would share one context; each more takes another GB.
    maxWorkers: 2,
    // What the files leave behind adds up, so a process is renewed beyond this.
    vmMemoryLimit: '1GB',
    env: { TZ: 'Asia/Shanghai' },
    server: { deps: { inline: ['vant'] } },
    // Modules load slowly while everything is checked at once.
    testTimeout: 60_000,
    hookTimeout: 90_000,
    restoreMocks: true,
    unstubGlobals: true,
  },
})
