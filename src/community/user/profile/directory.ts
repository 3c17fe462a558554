/*
 * Drives one picker page that serves for schools and for work units. The route decides the kind,
 * which in turn selects the search request, the saved value to start from and the editor field to
 * fill. A search replaces the keyword and restarts the paged results; confirming hands the choice
 * to the profile editor store and then goes back.
 */
import { ref } from 'vue'
import { flag } from '@/kit/fields'
import { usePagedList } from '@/kit/lists'
import { usePage } from '@/kit/pages'
import { companySearch, getUserOtherInfo, schoolSearch } from '@/community/api/profile'
import { historyBack } from '@/community/core/navigation/back'
import { onMemberLoad } from '@/community/ui/login/memberPage'
import { viewerId } from '@/community/ui/viewer'
import { useProfileEditor } from '../store'

/** A school or a work unit. */
interface Choice {
  name: string
  /**
   * Filled for schools, while credit_no belongs to work units.
   */
  schoolUser?: boolean
  credit_no?: string
}

/** The school picker or the work unit picker, by the page's route. */
export function useDirectory() {
  const { route, query } = usePage()
  const editor = useProfileEditor()
  const kind = route.endsWith('school') ? 'school' : 'unit'
  /** Undefined until it is known; without a name when the member has cleared it. */
  const choice = ref<Choice>()
  let keyword = ''

  const results = usePagedList<Choice>(async (page) => {
    if (kind === 'school') return { rows: await schoolSearch({ keyword }), hasNextPage: false }
    // The company search continues from the number of rows already shown: 0 for page 1, whatever
    // the list still holds, and 20 for page 2 if the first brought 20.
    const alreadyNum: number = page === 1 ? 0 : results.rows.length
    const { list, more, error } = await companySearch({ keyword, alreadyNum })
    return { rows: error ? [] : list, hasNextPage: more }
  })

  async function search(text: string): Promise<void> {
    keyword = text.trim()
    await results.restart()
  }

  async function confirm(): Promise<void> {
    // A choice that is still undefined and one with an empty name end alike: the editor receives
    // undefined.
    const { name = '', schoolUser = false, credit_no = '' } = choice.value ?? {}
    if (kind === 'school') editor.updateSchool(name ? { name, schoolUser } : undefined)
    else editor.updateUnit(name ? { name, credit_no } : undefined)
    await historyBack()
  }

  onMemberLoad(async () => {
    // The form passes its current values in the query, and these take the place of the saved ones,
    // so nothing is requested.
    if (query.form === '1') {
      choice.value = {
        name: query.name ?? '',
        schoolUser: flag(query.schoolUser),
        credit_no: query.credit_no,
      }
    } else {
      // A failed request counts as nothing saved, and the picker stays usable.
      const saved = await getUserOtherInfo(viewerId()).catch(() => undefined)
      // The ??= keeps a choice that was made while the request was still running.
      choice.value ??= kind === 'school' ? saved?.school : saved?.company
    }
  })

  return { kind, choice, results, search, confirm }
}
