import { computed, ref, watch } from 'vue'
import { bus } from '@/kit/bus'
import { parseJson } from '@/kit/data'
import { toast } from '@/kit/feedback'
import { useAction, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { getOneAgreement } from '@/community/api/agreements'
import { getSubareaForum } from '@/community/api/boards'
import { abandonCircle, createCircle, editCircle, getCircleDetail } from '@/community/api/circles'
import { historyBack } from '@/community/core/navigation/back'
import { open } from '@/community/core/routes'
import { useUnsentText } from '@/community/ui/inputs/unsentText'
import { useDelay } from '@/community/ui/page/delay'
import { boardWord } from '@/community/ui/viewer'
import { AGREEMENT_ID, type CircleForm, CircleStatus, firstProblem, readForm } from './model'

const LEAVE_DELAY_MS = 1000

/** Creates a circle, or with `editId` changes one. */
export function useCircleForm(editId: string) {
  const delay = useDelay()
  const unsent = useUnsentText(`circle:${editId}`)
  const agreeArticle = ref(editId !== '')
  const wasRefused = ref(false)
  /** After a success the form stays locked for as long as the page lives. */
  const isDone = ref(false)

  const classifyList = useRecord(() => getSubareaForum({ open: 1, is_official: 2 }))
  const agreement = useRecord(() => getOneAgreement({ id: AGREEMENT_ID }))
  const form = useRecord(async () => {
    const circle = editId ? await getCircleDetail({ id: editId }) : undefined
    wasRefused.value = circle?.status === CircleStatus.refused
    return readForm(unsent.value ? parseJson(unsent.value) : circle)
  })

  const agreementName = computed(() => agreement.data?.name ?? t('circles.agreement'))

  function finish(message: string, leave: () => unknown): void {
    isDone.value = true
    unsent.value = ''
    toast(message)
    bus.emit('circleChanged')
    delay(LEAVE_DELAY_MS, leave)
  }

  const confirm = useAction(async (fields: CircleForm) => {
    if (isDone.value) return
    const problem = firstProblem(fields, agreeArticle.value)
    if (problem) return toast(t(problem, { board: boardWord(), agreement: agreementName.value }))
    if (!editId) return finish(await createCircle(fields), () => open('/packageA/circle/my-circle'))
    await editCircle({ ...fields, id: editId })
    finish(t('circles.saved'), historyBack)
  })

  const abandon = useAction(async () => finish(await abandonCircle(editId), historyBack))

  watch(
    () => form.data && JSON.stringify(form.data),
    (typed = '', before) => {
      if (before && !isDone.value) unsent.value = typed
    },
  )

  const init = () => Promise.all([classifyList.reload(), agreement.reload(), form.reload()])

  return { form, classifyList, agreementName, agreeArticle, wasRefused, isDone, init, confirm, abandon }
}
