import type { Failure } from './failure'
import { t } from './text'
import './texts'

/** Imports code on demand. If it can't be fetched, the browser's own error is nothing to show to a person. */
export async function loadPart<Module>(load: () => Promise<Module>): Promise<Module> {
  try {
    return await load()
  } catch {
    throw { code: 0, message: t('kit.failed') } satisfies Failure
  }
}
