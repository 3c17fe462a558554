import type { Plugin, Rolldown } from 'vite'

const HINT = '//# allFunctionsCalledOnLoad\n'

/**
 * Has Chromium compile chunks whole, in the background while they download. Otherwise it compiles each function at its
 * first call, on the main thread, which is a third of the scripts' time at a cold start or when a page first opens.
 * It takes the named chunks and those that are mainly our own code; most of a large library never runs.
 */
export function compileHints(chunkNames: RegExp): Plugin {
  return {
    name: 'compile-hints',
    generateBundle: {
      // The hint counts only in the first line, and Vite puts a line of its own there.
      order: 'post',
      handler(_, bundle) {
        for (const file of Object.values(bundle)) {
          if (file.type !== 'chunk') continue
          if (isMainlyOwn(file) || chunkNames.test(file.name)) file.code = HINT + file.code
        }
      },
    },
  }
}

function isMainlyOwn({ modules }: Rolldown.OutputChunk): boolean {
  let [own, foreign] = [0, 0]
  for (const [id, { renderedLength }] of Object.entries(modules)) {
    if (id.includes('/node_modules/')) foreign += renderedLength
    else own += renderedLength
  }
  return own >= foreign
}
