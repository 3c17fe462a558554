import { defineStore } from 'pinia'
import type { DataRecord } from '@/kit/data'
import { memberRef } from './memberState'

/**
 * Untyped values that pages cache in memory by page name. For a cache with one owner, prefer a `memberRef`.
 * @public
 */
export const usePageCache = defineStore('pageCache', () => {
  const caches = memberRef(() => new Map<string, DataRecord>())

  const getPageCache = (name: string): DataRecord | undefined => caches.value.get(name)

  function setPageCache({ name, key, value }: { name: string; key: string; value: unknown }): void {
    caches.value.set(name, { ...getPageCache(name), [key]: value })
  }

  return { getPageCache, setPageCache }
})
