import { existsSync } from 'node:fs'
import { posix } from 'node:path'
import type { Plugin } from 'vite'

const APP_MODULE = /^(.*\/src\/(?:phone|community))\/.+\.(?:ts|vue)$/
/** Page tables load at start-up and would bring every feature's texts along. */
const WITHOUT_TEXTS = /(?:\/pages|Pages|\/texts(?:\/\w+)?)\.ts$/

/**
 * Makes each module of an app import the `texts.ts` of its folder and of the folders above it. So a feature's texts
 * load with its code, whether that is one of its pages or a view that another feature uses.
 */
export function featureTexts(): Plugin {
  return {
    name: 'feature-texts',
    enforce: 'post',
    // A unit test imports the texts that it needs.
    apply: (_, { mode }) => mode !== 'test',
    transform(code, id) {
      const [, app] = APP_MODULE.exec(id) ?? []
      if (!app || WITHOUT_TEXTS.test(id)) return undefined

      let imports = ''
      for (let folder = posix.dirname(id); folder !== app; folder = posix.dirname(folder)) {
        const texts = `${folder}/texts.ts`
        if (existsSync(texts)) imports += `\nimport ${JSON.stringify(texts)}`
      }
      // Imports are hoisted, and at the end they leave the source map valid.
      return imports ? { code: code + imports, map: null } : undefined
    },
  }
}
