/** The index of the recordings that were downloaded to the phone. */
import { asRecord, asRecords, asText, type DataRecord } from '@/kit/data'
import { number, readAll, text } from '@/kit/fields'
import { phoneStorage } from '@/kit/storage'
import {
  baseName,
  type Camera,
  detectCamera,
  type DvrFile,
  type DvrTab,
  filterDeviceTabsByCameraStatus,
  findTab,
  mediaPathKey,
  mediaSourceKey,
  type TabKey,
  TABS,
} from './model'
import { isImageFile, isWebAddress, stripFileScheme } from './paths'

const INDEX_KEY = 'lf_dvr_local_files'

export interface DvrLocalEntry extends DvrFile {
  localPath: string
  sourceUrl: string
  sourceKey: string
  thumbLocal: string
  displayPath: string
  isPhoto: boolean
  mediaType: 'image' | 'video'
  tabKey: TabKey
}

/** Each bucket holds its newest download first. */
export type DvrLocalStore = Record<TabKey, DvrLocalEntry[]>

/** Data URLs would soon fill the storage. */
const coverPath = (value: unknown): string => (/^data:/i.test(asText(value)) ? '' : asText(value))

const ENTRY_FIELDS = {
  id: text,
  name: text,
  url: text,
  thumb: (value: unknown) => (isWebAddress(asText(value)) ? asText(value) : ''),
  size: number,
  durationMs: number,
  time: text,
  date: text,
  timeText: text,
  delPath: text,
  localPath: text,
  sourceUrl: text,
  sourceKey: text,
  thumbLocal: coverPath,
  displayPath: coverPath,
}

const createEmptyLocalStore = (): DvrLocalStore => ({ frontVideo: [], rearVideo: [], event: [] })

export const identityOf = ({ sourceKey, localPath, url, id, name }: DvrLocalEntry): string =>
  sourceKey || localPath || url || id || name

/** The path of the entry's file; "" when it isn't on the phone. */
export function localSourceOf({ localPath, url }: DvrLocalEntry): string {
  const source = localPath || stripFileScheme(url)
  return isWebAddress(source) ? '' : source
}

function isPhotoRecord({ isPhoto, mediaType }: DataRecord, path: string): boolean {
  if (isPhoto === true || mediaType === 'image') return true
  if (isPhoto === false || mediaType === 'video') return false
  return isImageFile(path) || /\/Photo\//i.test(path)
}

/** Undefined for the photos of older versions, which no tab shows. */
function resolveLocalTabKey(
  path: string,
  isPhoto: boolean,
  camera: Camera,
  known: unknown,
): TabKey | undefined {
  if (/\/Event\//i.test(path) || /^EMER/i.test(baseName(path))) return 'event'
  return isPhoto ? undefined : (findTab(known)?.key ?? `${camera}Video`)
}

function readEntry(stored: DataRecord): DvrLocalEntry | undefined {
  const fields = readAll(ENTRY_FIELDS, stored)
  const path = fields.name || fields.localPath || fields.url
  const camera = stored.camera === 'front' || stored.camera === 'rear' ? stored.camera : detectCamera(path)
  const isPhoto = isPhotoRecord(stored, path)
  const tabKey = resolveLocalTabKey(path, isPhoto, camera, stored.tabKey)
  return tabKey && { ...fields, camera, isPhoto, mediaType: isPhoto ? 'image' : 'video', tabKey }
}

/** Reads the index in its current form, or in the flat one (`videos`, `photos`) of older versions. */
export function migrateLegacyLocalStore(value: unknown): DvrLocalStore {
  const stored = asRecord(value)
  const hasBuckets = [stored.frontVideo, stored.rearVideo, stored.frontPhoto].some(Array.isArray)
  const records = hasBuckets
    ? TABS.flatMap(({ key }) =>
        asRecords(stored[key]).map((entry) => ({ ...entry, tabKey: entry.tabKey || key })),
      )
    : [...asRecords(stored.videos), ...asRecords(stored.photos).map((entry) => ({ ...entry, isPhoto: true }))]

  const store = createEmptyLocalStore()
  for (const entry of records.map(readEntry)) {
    if (entry) store[entry.tabKey].push(entry)
  }
  return store
}

export const readLocalIndex = (): DvrLocalStore => migrateLegacyLocalStore(phoneStorage.get(INDEX_KEY))

/** Rewrites every bucket from the index as it is stored now. False when the storage didn't take it. */
export function updateLocalIndex(change: (bucket: DvrLocalEntry[], key: TabKey) => DvrLocalEntry[]): boolean {
  const store = readLocalIndex()
  for (const { key } of TABS) store[key] = change(store[key], key)
  return phoneStorage.set(INDEX_KEY, migrateLegacyLocalStore(store))
}

/** Puts a download first in its bucket, and drops the entry of the copy that it replaces wherever that lies. */
export function mergeLocal(entry: DvrLocalEntry, replaced?: DvrLocalEntry): boolean {
  const outdated = [entry, replaced ?? entry].map(identityOf)
  return updateLocalIndex((bucket, key) => [
    ...(key === entry.tabKey ? [entry] : []),
    ...bucket.filter((known) => !outdated.includes(identityOf(known))),
  ])
}

/** The index's entry for a camera's file. Whether its copy is still on the phone is the caller's check. */
export function findDownloadedMedia(
  store: DvrLocalStore,
  row: DvrFile,
  ssid = '',
): DvrLocalEntry | undefined {
  const sourceKey = mediaSourceKey(row, ssid)
  const agree = (one: unknown, other: unknown): boolean => !one || !other || one === other

  function matches(entry: DvrLocalEntry): boolean {
    if (!entry.localPath && !entry.url) return false
    if (entry.sourceKey) return entry.sourceKey === sourceKey
    return (
      mediaPathKey(entry) === mediaPathKey(row) && agree(entry.time, row.time) && agree(entry.size, row.size)
    )
  }
  return TABS.flatMap(({ key }) => store[key]).find(matches)
}

/** Downloads stay in reach even when the dash cam no longer reports their camera. */
export function filterLocalTabsByCameraStatus(cameras: readonly Camera[], store: DvrLocalStore): DvrTab[] {
  const fitted = filterDeviceTabsByCameraStatus(cameras)
  return TABS.filter((tab) => fitted.includes(tab) || store[tab.key].length > 0)
}
