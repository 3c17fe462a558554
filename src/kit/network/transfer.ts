/*
 * Uploads and downloads files by XHR, each inside `startTask`, which supplies the abort signal and
 * the timer. Both hand their opened call to `send`, which restarts that timer at every progress
 * event, so the timeout limits silence and not the whole duration. Any HTTP status resolves; a
 * lost connection, a time-out or an abort rejects.
 */
import { toFile, toTemporaryPath } from '@/kit/files'
import { startTask, timeouts } from './task'
import type { DownloadOptions, Task, UploadOptions } from './types'

export function upload(options: UploadOptions): Task<{ status: number; data: string }> {
  return startTask(options.timeout ?? timeouts.upload, async (signal, advanced) => {
    const body = new FormData()
    Object.entries(options.fields ?? {}).forEach(([name, value]) => body.append(name, value))
    // Wrapping and flattening lets a single file and a list take the same path. Reading a path
    // happens within the task, so it counts towards the timeout.
    for (const source of [options.file].flat()) {
      const file = typeof source === 'string' ? await toFile(source) : source
      body.append(options.name, file, options.fileName ?? (file instanceof File ? file.name : 'file'))
    }

    const call = new XMLHttpRequest()
    call.open('POST', options.url)
    call.withCredentials = options.credentials ?? false
    // Progress is taken from `call.upload`, which reports the bytes sent; a download listens on
    // the call itself.
    await send(call, call.upload, options, signal, advanced, body)
    return { status: call.status, data: call.responseText }
  })
}

/** Resolves with a temporary path, whatever the status: 206 and 404 count as completed, too. */
export function download(options: DownloadOptions): Task<{ status: number; path: string }> {
  return startTask(options.timeout ?? timeouts.download, async (signal, advanced) => {
    const call = new XMLHttpRequest()
    call.open('GET', options.url)
    call.responseType = 'blob'
    await send(call, call, options, signal, advanced)
    return { status: call.status, path: await toTemporaryPath(call.response, nameIn(options.url)) }
  })
}

/** `fetch` can't report upload progress; XHR can. */
function send(
  call: XMLHttpRequest,
  progress: XMLHttpRequestEventTarget,
  { headers = {}, onProgress }: Pick<UploadOptions, 'headers' | 'onProgress'>,
  signal: AbortSignal,
  advanced: () => void,
  body?: FormData,
): Promise<void> {
  return new Promise((resolve, reject) => {
    Object.entries(headers).forEach(([name, value]) => call.setRequestHeader(name, value))
    // Without a known total there is no percentage to report, but the timer still starts anew.
    progress.onprogress = ({ lengthComputable, loaded, total }) => {
      advanced()
      if (lengthComputable) onProgress?.(Math.round((loaded / total) * 100))
    }
    call.onload = () => resolve()
    // Both causes may share one error, since `startTask` reads the reason from the signal.
    call.onerror = call.onabort = () => reject(new Error('connection lost'))
    signal.addEventListener('abort', () => call.abort())
    // A signal that was aborted while files were being read doesn't fire again for the new
    // listener. Throwing here rejects the promise before anything is sent.
    signal.throwIfAborted()
    call.send(body)
  })
}

function nameIn(url: string): string {
  // "/a/b%20c.pdf?x=1" gives "b c.pdf"; a path ending in a slash gives "file".
  const name = new URL(url, location.href).pathname.split('/').pop() || 'file'
  try {
    return decodeURIComponent(name)
  } catch {
    return name
  }
}
