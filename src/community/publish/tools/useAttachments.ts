/*
 * Lets an editor attach files one at a time. `uploadFile` checks the limit, has a file picked,
 * uploads it and adds the stored id to `form.files`; a file enters the form only after its upload
 * has succeeded. Failures of any step after picking end in `onFailure`.
 */
import { chooseFile } from '@/kit/devices'
import { isCancelled } from '@/kit/failure'
import { loadingHider, showLoading, toast } from '@/kit/feedback'
import { useUntilVisible } from '@/kit/pages'
import { useAction } from '@/kit/state'
import { t } from '@/kit/text'
import { uploadAttachmentFile } from '@/community/api/uploads'
import { Refused } from '@/community/core/http'
import { useInit } from '@/community/store'
import { showFailure } from '@/community/ui/failure'
import type { EditorKind } from '../editor/editorKinds'
import type { EditorForm } from '../editor/form'
import { sizeFormat } from './fileSize'

export function useAttachments(form: EditorForm, { name, attachments = [] }: EditorKind) {
  const untilVisible = useUntilVisible()

  // Gives undefined both on cancelling, which stays silent, and on a failure, which is reported
  // here. The caller can therefore just stop.
  async function pickFile() {
    try {
      return (await chooseFile({ extensions: [...attachments] }))[0]
    } catch (reason) {
      if (!isCancelled(reason)) toast(t('editor.file.unreadable'))
      return undefined
    }
  }

  const uploadFile = useAction(
    async () => {
      const count = useInit().config.file_max_count
      // Checked before the picker opens: with a limit of 5 and 5 files attached, nobody picks a
      // file in vain.
      if (form.files.length >= count) return toast(t('editor.file.limit', { count }))
      const file = await pickFile()
      if (!file) return
      showLoading(t('editor.uploading'), { mask: true })
      // The spinner goes first, then the wait for the page to be visible. As both are in
      // `finally`, the message about a failure waits as well.
      const { id } = await uploadAttachmentFile(file.path).finally(loadingHider()).finally(untilVisible)
      form.files.push({ id, name: file.name, size: sizeFormat(file.size) })
      toast(t('editor.uploaded'))
    },
    {
      // A refusal by the back-end brings its own reason; other failures get the general text for
      // this kind of editor.
      onFailure: (reason) =>
        reason instanceof Refused ? showFailure(reason) : toast(t(`editor.file.failed.${name}`)),
    },
  )

  function deleteAttachment(index: number): void {
    // An index past the end removes nothing, and then nothing is announced.
    const [removed] = form.files.splice(index, 1)
    if (removed) toast(t('editor.file.removed', removed))
  }

  return { uploadFile: () => uploadFile(), deleteAttachment }
}
