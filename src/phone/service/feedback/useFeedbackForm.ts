import { reactive, ref, watch } from 'vue'
import { bus } from '@/kit/bus'
import { asNumber, asRecord, isRecord } from '@/kit/data'
import { hideLoading, showLoading, toast } from '@/kit/feedback'
import { onUnload, usePage } from '@/kit/pages'
import { useAction } from '@/kit/state'
import { phoneStorage } from '@/kit/storage'
import { t } from '@/kit/text'
import { UserUtil } from '@/phone/core/http'
import type { UploadPicture } from '@/phone/ui/pictures/uploads'
import { uploadAll, type UploadedFiles } from './api'
import { type FeedbackFields, type FieldName, readFields, REQUIRED_MESSAGES } from './model'

interface FormOptions {
  initial?: Partial<FeedbackFields>
  required: (fields: FeedbackFields) => FieldName[]
  save: (fields: FeedbackFields, files: UploadedFiles) => Promise<void>
  onSaved: () => unknown
}

/** After a slip onto the back key or a lapsed session, what was entered waits here for the same rider to return. */
const unsent = new Map<string, { fields: FeedbackFields; pictures: UploadPicture[]; video: string }>()
/** What a rider left while it was being sent isn't offered again, unless that fails. */
const sending = new Set<string>()

bus.on('USER_LOGIN_OUT', (user, isByChoice) => {
  if (!user || !isByChoice) return
  for (const key of unsent.keys()) if (key.startsWith(`${user.userId},`)) unsent.delete(key)
})

/** A complaint, a feedback or an addition to one. It keeps all that was entered when sending fails. */
export function useFeedbackForm({ initial, required, save, onSaved }: FormOptions) {
  const { route, query } = usePage()
  const draftKey = [UserUtil.get()?.userId, route, query.feedbackId].join()
  const isUnderWay = sending.has(draftKey)
  const draft = isUnderWay ? undefined : unsent.get(draftKey)
  if (isUnderWay) toast(t('service.stillSending'))
  else unsent.delete(draftKey)
  /** The phone may end the app while its camera is open, so all but the files is also stored. */
  const storageKey = `feedback_text_${draftKey}`
  const stored = isUnderWay ? undefined : phoneStorage.get(storageKey)
  if (!draft && isRecord(stored) && asNumber(stored.fileCount)) toast(t('service.filesLost'))

  const fields = reactive<FeedbackFields>({
    ...readFields({ phone: UserUtil.get()?.telephone, ...initial }),
    ...(draft?.fields ?? (isRecord(stored) && readFields(stored))),
  })
  const pictures = ref<UploadPicture[]>(draft?.pictures ?? [])
  /** A local path, or "". */
  const video = ref(draft?.video ?? '')
  const wasSubmitted = ref(false)
  /** Nothing was entered since it was last sent. */
  let isSaved = false
  let isClosed = false

  const fileCount = () => pictures.value.length + Number(video.value !== '')
  const hasContent = () => fields.problemDescription !== '' || fileCount() > 0

  /** The message to show at a field, from the first attempt to submit on. */
  function errorOf(name: FieldName): string | undefined {
    const isMissing = wasSubmitted.value && required(fields).includes(name) && !fields[name].trim()
    return isMissing ? t(REQUIRED_MESSAGES[name]) : undefined
  }

  const submit = useAction(async () => {
    wasSubmitted.value = true
    // The field may be scrolled out of sight.
    const error = required(fields).map(errorOf).find(Boolean)
    if (error) return toast(error)

    showLoading(t('common.loading'), { mask: true })
    sending.add(draftKey)
    try {
      const imgs = await uploadAll(pictures.value.map(({ url }) => url))
      const videos = video.value ? await uploadAll([video.value]) : undefined
      await save(fields, { imgs, videos })
    } finally {
      hideLoading()
      sending.delete(draftKey)
    }
    isSaved = true
    // The rider may have left during a slow upload, and even have written something else since.
    if (unsent.get(draftKey)?.fields === fields) unsent.delete(draftKey)
    if (asRecord(phoneStorage.get(storageKey)).problemDescription === fields.problemDescription)
      phoneStorage.remove(storageKey)
    if (isClosed) toast(t('app.feedback.add.thanks'))
    else await onSaved()
  })

  function keep(): void {
    isSaved = false
    if (hasContent()) phoneStorage.set(storageKey, { ...fields, fileCount: fileCount() })
    else phoneStorage.remove(storageKey)
  }

  watch([fields, pictures, video], keep, { deep: true })
  onUnload(() => {
    isClosed = true
    if (hasContent() && !isSaved)
      unsent.set(draftKey, { fields, pictures: pictures.value, video: video.value })
  })

  return reactive({ fields, pictures, video, errorOf, submit })
}
