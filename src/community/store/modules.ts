/*
 * Defines two small Pinia stores of one slot each: the value starts empty and stays until its
 * update function replaces it whole.
 */
import { defineStore } from 'pinia'
import type { DataRecord } from '@/kit/data'
import { slot } from './slot'

/** What the publish page keeps of its inputs. */
export const usePublish = defineStore('publish', () => {
  const [cacheData, updateCacheData] = slot<DataRecord>(() => ({}))
  return { cacheData, updateCacheData }
})

export const useAuthor = defineStore('author', () => {
  const [getAuthorList, updateAuthorList] = slot<DataRecord[]>(() => [])
  return { getAuthorList, updateAuthorList }
})
