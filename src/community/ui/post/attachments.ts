import { toast } from '@/kit/feedback'
import { loadPart } from '@/kit/loadPart'
import { download } from '@/kit/network'
import { browserKind } from '@/kit/system'
import { t } from '@/kit/text'
import type { PostAttachment } from '@/community/api/records/post'
import { getThreadDownloadUrl, viewFileTencent } from '@/community/api/attachments'
import { configBaseUrl, getStaticFilePath } from '@/community/core/appConfig'
import { sessionHeaders } from '@/community/core/http'
import { open } from '@/community/core/routes'
import { useInit } from '@/community/store'
import { withSpinner } from '../page/spinner'

type NamedFile = { name: string; fileFormat?: string }

const VIDEO_EXTENSIONS = ['.mp4', '.ogg', '.webm']

const EXTENSIONS_BY_ICON = {
  pdf: ['.pdf'],
  word: ['.doc', '.docx'],
  excel: ['.xls', '.xlsx', '.csv'],
  ppt: ['.ppt', '.pptx'],
  txt: ['.txt', '.md'],
  zip: ['.zip', '.rar', '.7z'],
  picture: ['.jpg', '.jpeg', '.png', '.gif', '.webp'],
  audio: ['.mp3', '.wav', '.m4a'],
  video: [...VIDEO_EXTENSIONS, '.mov'],
}

/** The back-end's icon for an extension such as ".pdf". */
function getAttachmentIcon(extension: string): { isShow: boolean; icon: string } {
  const [icon = ''] = Object.entries(EXTENSIONS_BY_ICON).find(([, known]) => known.includes(extension)) ?? []
  return { isShow: icon !== '', icon }
}

/** In lower case with its dot, or "". */
const extensionOf = ({ fileFormat, name }: NamedFile): string =>
  /\.[^.]+$/.exec(fileFormat || name)?.[0].toLowerCase() ?? ''

/** The name with its extension, whichever of its two shapes the record has. */
export function fileNameOf(file: PostAttachment): string {
  const [name, extension] = [file.name || file.fileName, extensionOf(file)]
  return name.toLowerCase().endsWith(extension) ? name : name + extension
}

export function iconOf(file: PostAttachment): string {
  const { isShow, icon } = getAttachmentIcon(extensionOf(file))
  return getStaticFilePath(isShow ? `attachment_new/${icon}.png` : 'icons/document-24-regular.png')
}

/** What can show the file, if the site allows a preview of it and has a cloud service that makes one. */
export function previewKindOf(file: NamedFile): 'audio' | 'video' | 'document' | undefined {
  const { file_show_open, doc_type, ali_video_is_open, tencent_video_is_open } = useInit().config
  const extension = extensionOf(file)
  if (!file_show_open || !(ali_video_is_open || tencent_video_is_open)) return undefined
  if (extension === '.mp3') return 'audio'
  if (VIDEO_EXTENSIONS.includes(extension)) return 'video'
  return doc_type.includes(extension.slice(1)) ? 'document' : undefined
}

/** For `lastTap`. Without `tid` it is a file that the member has attached in an editor. */
export async function previewDocument(id: string, tid?: string): Promise<() => unknown> {
  const type = useInit().config.ali_video_is_open ? undefined : 'tencent'
  if (type) await withSpinner(viewFileTencent(id, tid))
  return () => open('/packageA/view-file/view-file', { query: { id, tid, type } })
}

export async function downloadAttachment(file: PostAttachment, postId: string): Promise<void> {
  if (browserKind() === 'wechat') return toast(t('row.downloadInBrowser'))
  const address = await getThreadDownloadUrl(file.id, postId)
  const { href, origin } = new URL(address, configBaseUrl)
  // The file may lie with a storage service, which must not see the login token.
  const headers = origin === new URL(configBaseUrl).origin ? sessionHeaders() : {}
  const loaded = address ? await download({ url: href, headers }) : undefined
  if (!loaded || loaded.status < 200 || loaded.status > 299) return toast(t('row.downloadFailed'))
  const { saveFile } = await loadPart(() => import('@/kit/devices/album'))
  await saveFile(loaded.path, fileNameOf(file))
}
