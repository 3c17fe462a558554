/*
 * Lists the members and departments at one place in the tree, or those that match a keyword.
 * Entering, going back and searching all end in `doSearch`, which empties the departments and
 * restarts the member rows. The row loader then fills both lists from one response.
 */
import { reactive, ref } from 'vue'
import { get_user_department } from '@/community/api/directory'
import { unique, useRows } from '@/community/core/pagedList'
import type { Department } from './model'

const TOP_LEVEL = '0'
const PAGE_SIZE = 15
const SEARCH_SIZE = 10

/** Walks the organisation's tree. A confined member has the first department as their top level. */
export function useDepartments(isConfined: boolean) {
  /** The departments that were entered below the top level. */
  const path = ref<Department[]>([])
  const departments = ref<Department[]>([])
  const keyword = ref('')
  // The keyword in force. Typing changes `keyword` alone, so further pages still belong to the
  // list on show.
  let searched = ''
  let topLevel = isConfined ? undefined : TOP_LEVEL
  let listings = 0

  async function findTopLevel(): Promise<string> {
    const { department } = await get_user_department({ id: TOP_LEVEL, page: 1, row: PAGE_SIZE })
    return department[0]?.id ?? TOP_LEVEL
  }

  const members = useRows(
    async (page) => {
      // Numbers the loads, so that a late answer to an older one can't overwrite the departments
      // of a newer one.
      const listing = ++listings
      const isSearch = searched !== ''
      topLevel ??= await findTopLevel()
      const shown = path.value.at(-1)?.id ?? topLevel
      const { department, user } = await get_user_department(
        isSearch ? { id: TOP_LEVEL, keyword: searched, page: 1, row: SEARCH_SIZE } : { id: shown, ...page },
      )
      // The shown department and those on the way to it are dropped from the answer, so that none
      // can be entered again from below itself.
      const above = isSearch ? [] : [shown, ...path.value.map(({ id }) => id)]
      const listed = department.filter(({ id }) => !above.includes(id))
      // Only the first page of members may come with the departments.
      const earlier = page.page > 1 ? departments.value : []
      if (listing === listings) departments.value = unique([...earlier, ...listed])
      // A page of 15 may have a successor, one of 9 is the last. A search asks for a single page.
      return { rows: user, has_more: !isSearch && user.length >= PAGE_SIZE }
    },
    { size: PAGE_SIZE },
  )

  async function doSearch(): Promise<void> {
    searched = keyword.value.trim()
    departments.value = []
    await members.restart()
  }

  function show(entered: Department[]): Promise<void> {
    path.value = entered
    keyword.value = ''
    return doSearch()
  }

  return {
    members,
    tree: reactive({
      path,
      departments,
      keyword,
      doSearch,
      switchdepartment: (department: Department) => show([...path.value, department]),
      backdepartment: (depth: number) => show(path.value.slice(0, depth)),
    }),
  }
}
