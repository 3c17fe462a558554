import { resolve } from 'node:path'
import vue from '@vitejs/plugin-vue'
import icons from 'unplugin-icons/vite'
import { defineConfig } from 'vitest/config'
import { emoji } from './scripts/emoji.ts'
import { rpx } from './scripts/rpx.ts'

export default defineConfig({
  base: './',
  resolve: { alias: { '@': resolve('src') } },
  plugins: [vue(), icons({ compiler: 'vue3', scale: 0 }), emoji()],
  css: { postcss: { plugins: [rpx()] } },
  build: {
    target: 'es2022',
    rollupOptions: {
      input: ['index.html', 'hybrid/html/cmty/index.html', 'hybrid/html/loading/loading.html'],
    },
  },
  test: {
    include: ['src/**/*.test.ts', 'sandbox/**/*.test.ts'],
    environment: 'happy-dom',
    restoreMocks: true,
    unstubGlobals: true,
  },
})
