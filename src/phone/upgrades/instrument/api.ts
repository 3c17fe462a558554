import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex } from '@noble/hashes/utils.js'
import { words } from '@/kit/fields'
import { files, toFile } from '@/kit/files'
import { download } from '@/kit/network'
import { WITH_STAND_INS } from '@/kit/standIns'
import { t } from '@/kit/text'
import { webAddress } from '@/kit/webAddress'
import { settings } from '@/phone/core/settings'

/** The address comes from a link, so only our own hosts count, and only over https. */
export function trustedPackageUrl(address: string): URL | undefined {
  const absolute = address && webAddress(address)
  if (!absolute) return undefined
  const url = new URL(absolute)
  const isSecure = url.protocol === 'https:' || WITH_STAND_INS
  return isSecure && words(settings.firmwareHosts).includes(url.host) ? url : undefined
}

/** Rejects for a file that doesn't match the address's `sha256` parameter, if it has one. */
export async function downloadFirmware(
  url: URL,
  onProgress: (percent: number) => void,
  signal: AbortSignal,
): Promise<Blob> {
  const transfer = download({ url: url.href, onProgress })
  signal.addEventListener('abort', () => transfer.abort())
  const { status, path } = await transfer
  const firmware = await toFile(path)
  await files.remove(path)
  if (status !== 200) throw new Error(t('btn.download_failed'))

  const digest = url.searchParams.get('sha256')?.toLowerCase()
  if (digest && digest !== bytesToHex(sha256(new Uint8Array(await firmware.arrayBuffer())))) {
    throw new Error(t('instrument.damaged'))
  }
  return firmware
}
