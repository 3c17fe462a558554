import type { Plugin } from 'vite'

/**
 * Counts a module's size without the project's folder, which compilers write into it. What is small enough to go into
 * each page's own file would otherwise depend on where the project lies.
 */
export function sizesWithoutPaths(): Plugin {
  let root = ''
  return {
    name: 'sizes-without-paths',
    apply: 'build',
    enforce: 'post',
    configResolved(config) {
      ;({ root } = config)
    },
    transform: (code) =>
      code.includes(root)
        ? { code, map: null, declaredModuleSize: Buffer.byteLength(code.replaceAll(root, '')) }
        : undefined,
  }
}
