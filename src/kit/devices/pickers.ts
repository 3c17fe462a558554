import { delay } from '@/kit/delay'
import { Cancelled } from '@/kit/failure'
import { choose, confirm, loadingHider, showLoading, toast } from '@/kit/feedback'
import { toFile, toTemporaryPath } from '@/kit/files'
import { loadPart } from '@/kit/loadPart'
import { WITH_STAND_INS } from '@/kit/standIns'
import { t } from '@/kit/text'
import { callDevice, failure } from './callDevice'
import { guard } from './permissions'
import { isPhone, simulation } from './simulation'

export interface PickedFile {
  path: string
  name: string
  size: number
}

export interface PickedVideo extends PickedFile {
  /** 0 if the browser can't tell. */
  seconds: number
}

type Source = 'album' | 'camera'

interface Wish {
  accept: string
  count: number
  fromCamera?: boolean
}

const MAX_LOADING_MS = 2000

const loadPictures = () => loadPart(() => import('@/kit/media/pictures'))

/** The pictures come without their metadata, so that no upload tells where a photo was taken. */
export async function chooseImages(
  options: {
    count?: number
    /** "compressed" alone makes large pictures smaller. */
    size?: ('original' | 'compressed')[]
    from?: Source[]
    permissionType?: string
  } = {},
): Promise<PickedFile[]> {
  const { count = 9, size = ['original', 'compressed'], from, permissionType } = options
  const source = await chooseSource('device.photograph', from)
  await guard('chooseImage', [source], permissionType)
  // By the time that a photo is picked, the network may be gone.
  loadPictures().catch(() => {})
  const files = await pick({ accept: 'image/*', count, fromCamera: source === 'camera' })
  // Large photos take seconds, in which a form would be sent without them.
  showLoading('', { mask: true })
  const pictures = await preparePictures(files, !size.includes('original')).finally(loadingHider())
  if (!pictures.length) throw failure(3, t('device.wrongFile'))
  if (pictures.length < files.length) toast(t('device.wrongFile'))
  return pictures
}

export async function chooseVideo(): Promise<PickedVideo> {
  const source = await chooseSource('device.record')
  await guard('chooseImage', [source])
  const [file] = await pick({ accept: 'video/*', count: 1, fromCamera: source === 'camera' })
  if (!file) throw new Cancelled()
  if (!file.size) throw failure(3, t('device.wrongFile'))
  return { ...(await keep(file)), seconds: await durationOf(file) }
}

export async function chooseFile(
  options: { extensions?: string[]; count?: number } = {},
): Promise<PickedFile[]> {
  const { extensions = [], count = 1 } = options
  const endings = extensions.map((extension) => `.${extension.replace(/^\./, '').toLowerCase()}`)
  const files = await pick({ accept: endings.join(), count })
  return Promise.all(files.map(keep))
}

/** Outside the phone app, the browser offers this choice itself. */
async function chooseSource(cameraText: string, from: Source[] = ['album', 'camera']): Promise<Source> {
  const [only] = from
  if (only && from.length === 1) return only
  if (!WITH_STAND_INS || !isPhone.value) return 'album'
  const chosen = await choose({ entries: [t(cameraText), t('device.fromAlbum')] })
  if (chosen === undefined) throw new Cancelled()
  return chosen === 0 ? 'camera' : 'album'
}

async function pick(wish: Wish): Promise<File[]> {
  const { answer: given, files: paths } = WITH_STAND_INS ? simulation.picker : { answer: 'ask', files: [] }
  const files = await callDevice('picker', () => {
    if (given === 'ask') return askForFiles(wish)
    return Promise.all(given === 'files' ? paths.map((path) => toFile(path)) : [])
  })
  if (!files.length) throw new Cancelled()
  const fitting = files.filter((file) => fits(file, wish.accept))
  if (!fitting.length) throw failure(3, t('device.wrongFile'))
  if (fitting.length > wish.count) toast(t('device.most', { count: wish.count }))
  return fitting.slice(0, wish.count)
}

async function askForFiles({ accept, count, fromCamera }: Wish): Promise<File[]> {
  // Some seconds after a tap, browsers ignore the request and never answer it.
  const isTapOver = 'userActivation' in navigator && !navigator.userActivation.isActive
  if (isTapOver && !(await confirm({ content: t('device.tapAgain') }))) return []
  const input = document.createElement('input')
  Object.assign(input, { type: 'file', accept, multiple: count > 1, hidden: true })
  if (fromCamera) input.capture = 'environment'
  document.body.append(input)
  return new Promise<File[]>((resolve) => {
    input.onchange = () => resolve([...(input.files ?? [])])
    input.oncancel = () => resolve([])
    input.click()
  }).finally(() => input.remove())
}

/** The user can override the `accept` filter in the browser's dialog. */
function fits({ name, type }: File, accept: string): boolean {
  if (accept.endsWith('/*')) return type.startsWith(accept.slice(0, -1))
  return accept.split(',').some((ending) => name.toLowerCase().endsWith(ending))
}

async function keep(file: File): Promise<PickedFile> {
  return { path: await toTemporaryPath(file, file.name), name: file.name, size: file.size }
}

/** Leaves out what the browser can't read. */
async function preparePictures(files: File[], shouldCompress: boolean): Promise<PickedFile[]> {
  const pictures: PickedFile[] = []
  // One at a time: a decoded photo takes some 50 MB.
  for (const file of files) {
    const picture = await preparePicture(file, shouldCompress)
    if (picture) pictures.push(picture)
  }
  return pictures
}

/** Resolves with undefined if the browser can't read the picture. */
async function preparePicture(file: File, shouldCompress: boolean): Promise<PickedFile | undefined> {
  const { removeMetadata, scalePicture } = await loadPictures()
  const original = await toTemporaryPath(file)
  const path = await removeMetadata(shouldCompress ? await scalePicture(original) : original).catch(
    () => undefined,
  )
  if (!path) return undefined
  const { name, size } = await toFile(path)
  // Albums hand over an empty file for a photo that lies in the cloud while the phone is offline.
  return size ? { path, name, size } : undefined
}

/** Many browsers can't play H.265, in which phones and action cameras record. Such a video can still be uploaded. */
async function durationOf(file: File): Promise<number> {
  const video = document.createElement('video')
  video.preload = 'metadata'
  video.src = URL.createObjectURL(file)
  const end = new Promise((resolve) => (video.onloadedmetadata = video.onerror = resolve))
  // To save power or data, a phone may load nothing.
  await Promise.race([end, delay(MAX_LOADING_MS)])
  URL.revokeObjectURL(video.src)
  return Number.isFinite(video.duration) ? video.duration : 0
}
