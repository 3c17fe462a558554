import { getCurrentInstance, inject, type InjectionKey } from 'vue'
import type { Page } from './page'

export const PAGE: InjectionKey<Page> = Symbol('page')

/** The page whose component is being set up. */
export function findPage(): Page | undefined {
  return getCurrentInstance() ? inject(PAGE, undefined) : undefined
}
