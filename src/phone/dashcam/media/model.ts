import { asList, asNumber, asRecord, asText } from '@/kit/data'
import { t } from '@/kit/text'

export type Camera = 'front' | 'rear'
export type TabKey = 'frontVideo' | 'rearVideo' | 'event'

export interface DvrTab {
  key: TabKey
  /** The event tab has none: it covers every camera. */
  camera?: Camera
  property: 'Normal' | 'Event'
}

export const TABS: readonly [DvrTab, ...DvrTab[]] = [
  { key: 'frontVideo', camera: 'front', property: 'Normal' },
  { key: 'rearVideo', camera: 'rear', property: 'Normal' },
  { key: 'event', property: 'Event' },
]
export const PAGE_SIZE = 10
export const DEFAULT_CAMERA_STATUS: readonly Camera[] = ['front', 'rear']

/** A recording on the camera. */
export interface DvrFile {
  id: string
  name: string
  url: string
  thumb: string
  /** In bytes; undefined when the camera gave none. */
  size?: number
  durationMs: number
  time: string
  /** "YYYY/MM/DD"; "" when unknown. */
  date: string
  timeText: string
  camera: Camera
  delPath: string
}

/** What identifies a recording, on the camera or as a copy on the phone. */
export type MediaSource = Pick<DvrFile, 'name' | 'url' | 'time' | 'size'> & { sourceUrl?: string }

export const findTab = (key: unknown): DvrTab | undefined => TABS.find((tab) => tab.key === key)

export function normalizeCameraStatus(value: unknown): Camera[] {
  const names = asList(value).map((name) => asText(name).trim().toLowerCase())
  const cameras = [...new Set(names)].filter((name) => name === 'front' || name === 'rear')
  return cameras.length ? cameras : [...DEFAULT_CAMERA_STATUS]
}

export function detectCamera(name: string): Camera {
  return name.includes('/R/') || /R\.(TS|JPE?G|PNG)$/i.test(name) ? 'rear' : 'front'
}

const formatDateSlash = (time: string): string =>
  /\d{4}-\d\d-\d\d/.exec(time)?.[0].replaceAll('-', '/') ?? time

export const formatTimeOnly = (time: string): string => /\d\d:\d\d:\d\d/.exec(time)?.[0] ?? ''

const delPathFromName = (name: string): string => name.replace(/^\/?video\//, '')

export function normalizeFile(record: unknown): DvrFile {
  const { size, duration_ms, thumb_url, ...fields } = asRecord(record)
  const [name, url, time] = [asText(fields.name), asText(fields.url), asText(fields.time)]
  return {
    id: name || url || `${time}-${Math.random()}`,
    name,
    url,
    thumb: asText(thumb_url),
    size: Number.isFinite(Number(size)) ? Number(size) : undefined,
    durationMs: asNumber(duration_ms),
    time,
    date: formatDateSlash(time),
    timeText: formatTimeOnly(time),
    camera: detectCamera(name),
    delPath: delPathFromName(name),
  }
}

export const isDownloadSizeComplete = (size: number): boolean => size > 0

/** A file of no bytes is one that the camera is still writing. */
export function isListableDvrFile({ name, url, size }: DvrFile): boolean {
  return name.trim() !== '' && url.trim() !== '' && (size === undefined || size > 0)
}

/** Keeps the rows' order; a group stands where its first row does. */
function groupByDate<Row extends { date: string }>(rows: Row[]): { date: string; items: Row[] }[] {
  const groups = new Map<string, Row[]>()
  for (const row of rows) {
    const date = row.date || t('dvr.unknownDate')
    if (!groups.get(date)?.push(row)) groups.set(date, [row])
  }
  return [...groups].map(([date, items]) => ({ date, items }))
}

/** One line of the grid. The first line of a day carries the date. */
export interface Line<Row> {
  key: string
  date?: string
  rows: Row[]
}

export function linesOf<Row extends { id: string }>(rows: Row[], date?: string): Line<Row>[] {
  return rows.flatMap(({ id }, index) =>
    index % 2 ? [] : { key: id, date: index ? undefined : date, rows: rows.slice(index, index + 2) },
  )
}

export function datedLinesOf<Row extends { id: string; date: string }>(rows: Row[]): Line<Row>[] {
  return groupByDate(rows).flatMap(({ date, items }) => linesOf(items, date))
}

export function filterDeviceTabsByCameraStatus(cameras: readonly Camera[]): DvrTab[] {
  return TABS.filter(({ camera }) => !camera || cameras.includes(camera))
}

export function pickVisibleTab(key: TabKey, visible: DvrTab[]): TabKey {
  return visible.some((tab) => tab.key === key) ? key : (visible[0]?.key ?? key)
}

/** The same for a camera's file and its copy, even when the camera's address has changed. */
export function mediaPathKey({ name, sourceUrl, url }: MediaSource): string {
  return delPathFromName((name || sourceUrl || url).replace(/^https?:\/\/[^/]*/i, '').replace(/\?.*/s, ''))
}

/** It is stored and compared as text, so its form must not change. */
export function mediaSourceKey(source: MediaSource, ssid = ''): string {
  return JSON.stringify([ssid, mediaPathKey(source), source.time, source.size ?? 0])
}

export const baseName = (path: string): string => path.replace(/\?.*/s, '').replace(/.*[/\\]/s, '')

export function uniqueMediaFileName({ name, url }: Pick<DvrFile, 'name' | 'url'>): string {
  return `${Date.now()}_${Math.random().toString(36).slice(2, 10)}_${baseName(name || url || 'video.ts')}`
}

/** The camera names files by its own idea of its address; this puts them under the one that reaches it. */
export function alignMediaUrl(url: string, serverUrl: string): string {
  const path = url.trim()
  if (!path || !serverUrl) return ''
  if (path.startsWith(`${serverUrl}/`)) return path
  return `${serverUrl}/${path.replace(/^(https?:\/\/[^/]*)?\/*/i, '')}`
}
