/*
 * Loads the classes of the school and their courses, with the class list and first pages going
 * through a cache.
 */
import type { LoadOptions } from '@/kit/state'
import { knowledgeColumn, knowledgeIndex } from '@/community/api/columns'
import type { PageQuery } from '@/community/core/pagedList'
import { cached } from '@/community/ui/shop/cached'

export const PAGE_SIZE = 10

const classes = cached(knowledgeIndex)
const firstPages = cached((id) => knowledgeColumn({ id, page: 1, row: PAGE_SIZE }))

export const loadClasses = (options: LoadOptions) => classes('', options)

/**
 * The first page takes `PAGE_SIZE` whatever `page` says, so later pages must use the same size to
 * follow on from it.
 */
export const loadClassPage = (id: string, page: PageQuery, options: LoadOptions) =>
  page.page === 1 ? firstPages(id, options) : knowledgeColumn({ ...page, id })
