import { toFile, loadableAddress } from '@/kit/files'
import { openWindow } from '@/kit/system'
import { callDevice } from './callDevice'
import { permissions, refusal } from './permissions'

/** File types that a browser displays without running script. */
const SAFE_TO_DISPLAY = /^(application\/pdf|text\/plain|(video|audio)\/|image\/(?!svg))/
const OBJECT_URL_LIFETIME_MS = 60_000

/** Browsers have no album, so the file is downloaded; the phone's album finds it there. */
export async function saveToAlbum(path: string, kind: 'image' | 'video' = 'image'): Promise<void> {
  if (!(await permissions.request('album'))) throw refusal('album')
  await callDevice('picker', async () => download(await toFile(path), kind))
}

export async function openDocument(path: string): Promise<void> {
  if (loadableAddress(path)?.startsWith('http')) {
    openWindow(path)
    return
  }
  const file = await toFile(path)
  if (SAFE_TO_DISPLAY.test(file.type)) window.open(addressOf(file), '_blank', 'noopener')
  else download(file, 'document')
}

/** Downloads a file under the given name, also if that has no extension. */
export async function saveFile(path: string, name: string): Promise<void> {
  downloadAs(await toFile(path), name)
}

function download(file: File, fallbackName: string): void {
  downloadAs(file, file.name.includes('.') ? file.name : `${fallbackName}.${file.type.split('/')[1] ?? ''}`)
}

function downloadAs(file: File, name: string): void {
  const link = document.createElement('a')
  link.href = addressOf(file)
  link.download = name
  link.click()
}

function addressOf(file: File): string {
  const address = URL.createObjectURL(file)
  setTimeout(() => URL.revokeObjectURL(address), OBJECT_URL_LIFETIME_MS)
  return address
}
