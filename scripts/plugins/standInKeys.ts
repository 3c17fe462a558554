import { readFileSync } from 'node:fs'
import type { Plugin } from 'vite'

const PHONE_SETTINGS = 'src/phone/core/settings.ts'
const SITE_SETTINGS = 'src/community/core/appConfig.ts'
const SITE = 'public/hybrid/html/cmty/static/websiteConfig.js'
/** How the tokens begin that the site configuration comes with. */
const STAND_IN_TOKEN = /configPlatformToken: '(Qa7TfUe2|Bv3Kq9Zw)/

/** The settings that are read by `key(name, standIn)`. */
const keysIn = (file: string): string[] =>
  [...readFileSync(file, 'utf8').matchAll(/\bkey\(\s*'(\w+)'/g)].map(([, name = '']) => name)

/** A build for real back-ends warns of each key that is still the stand-ins', since everybody knows those. */
export function standInKeys(): Plugin {
  return {
    name: 'stand-in-keys',
    apply: 'build',
    configResolved({ env, logger }) {
      if (!env.VITE_OPEN_API) return
      const site = readFileSync(SITE, 'utf8')
      const missing = [
        ...keysIn(PHONE_SETTINGS).filter((name) => !env[name]),
        ...keysIn(SITE_SETTINGS).filter((name) => !site.includes(`${name}:`)),
        ...(STAND_IN_TOKEN.test(site) ? ['configPlatformToken'] : []),
      ]
      for (const name of missing) logger.warn(`${name} is still the stand-ins': set your own, see README.md.`)
    },
  }
}
