import { relative } from 'node:path'
import type { Plugin } from 'vite'

/** The ways into the developer tools. The bundler would keep them: a glob or a lazy import names each. */
const DEVELOPER_ENTRY = /\/src\/\w+\/(gallery\/(\w*[pP]ages|texts)|panel\/index)\.ts$/
const DEVELOPER_MODULE = /\/src\/\w+\/(gallery|panel)\//
/** The last is a field of the simulated phone's state. */
const STAND_IN_CODE = /__phone\b|\/sandbox\/|\bisVehicleNear\b/
const SWITCH_IMPORT = /^import { WITH_STAND_INS } from '@\/kit\/standIns'$/m

/**
 * In a build for real back-ends, leaves out panel, galleries and the simulated phone, and fails the build if it still
 * holds a part of them or a call to the stand-ins.
 */
export function withoutStandIns(): Plugin {
  let isForRealBackEnds = false

  return {
    name: 'without-stand-ins',
    apply: 'build',
    enforce: 'pre',
    configResolved({ env }) {
      isForRealBackEnds = Boolean(env.VITE_OPEN_API)
    },
    load: (id) => (isForRealBackEnds && DEVELOPER_ENTRY.test(id) ? 'export default {}' : undefined),
    /** The bundler drops what hangs on a literal, but keeps what hangs on an imported value. */
    transform(code) {
      if (!isForRealBackEnds || !SWITCH_IMPORT.test(code)) return undefined
      return { code: code.replace(SWITCH_IMPORT, '').replace(/\bWITH_STAND_INS\b/g, 'false'), map: null }
    },
    generateBundle(_, bundle) {
      if (!isForRealBackEnds) return
      const chunks = Object.values(bundle).filter((file) => file.type === 'chunk')
      const modules = chunks
        .flatMap((chunk) => chunk.moduleIds)
        .filter((id) => DEVELOPER_MODULE.test(id) && !DEVELOPER_ENTRY.test(id))
        .map((id) => relative('.', id))
      const calls = chunks.filter(({ code }) => STAND_IN_CODE.test(code)).map(({ fileName }) => fileName)
      const found = [...modules, ...calls]
      if (found.length)
        this.error(`Only for the stand-ins, but not behind WITH_STAND_INS:\n${found.join('\n')}`)
    },
  }
}
