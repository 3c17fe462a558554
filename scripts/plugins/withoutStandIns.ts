import { relative } from 'node:path'
import type { Plugin } from 'vite'

/** The ways into the developer tools. The bundler would keep them: a glob or a lazy import names each. */
const DEVELOPER_ENTRY = /\/src\/\w+\/(gallery\/(\w*[pP]ages|texts)|panel\/index)\.ts$/
const DEVELOPER_MODULE = /\/src\/\w+\/(gallery|panel)\//
const STAND_IN_CODE = /__phone\b|\/sandbox\//

/**
 * In a build for real back-ends, leaves panel and galleries out, and fails the build if it still holds a developer tool or a
 * call to the stand-ins.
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
