import type { Cancelled } from '../failure'

// Contract first: the bodies follow. An operation rejects with a `Failure`, or `Cancelled` when the person gave up.
export type PersonCancelled = Cancelled
const pending = (): never => {
  throw new Error('not there yet')
}

// Permissions
export type Permission =
  'camera' | 'album' | 'location' | 'call' | 'bluetooth' | 'microphone' | 'notifications'
export type GuardedOperation =
  'chooseImage' | 'scanCode' | 'getLocation' | 'makePhoneCall' | 'openBluetoothAdapter'
/** The text that a person reads while the system asks; `once` explains only the first time. */
export function explainPermission(
  _operation: GuardedOperation,
  _types: Record<string, { text: () => string; once?: boolean }>,
): void {}
export const permissions = {
  isGranted: async (_permission: Permission): Promise<boolean> => pending(),
  /** Asks when it was never asked. */
  request: async (_permission: Permission): Promise<boolean> => pending(),
  isUserDenied: (_permission: Permission): boolean => pending(),
  removeUserAuthorized: (_permission: Permission): void => pending(),
  gotoAppPermissionSetting: (): void => pending(),
}

// Position
export interface Position {
  latitude: number
  longitude: number
  accuracy: number
  altitude: number
  speed: number
  /** On demand; absent when the service has none. */
  address?: string
}
export interface PositionOptions {
  type?: 'gcj02' | 'wgs84'
  highAccuracy?: boolean
  altitude?: boolean
  geocode?: boolean
  timeout?: number
  permissionType?: string
}
export async function getPosition(_options?: PositionOptions): Promise<Position> {
  return pending()
}
export function watchPosition(
  _options: PositionOptions,
  _listener: (position: Position) => void,
  _onFailure?: (reason: unknown) => void,
): () => void {
  return pending()
}
export async function openMapView(_place: {
  latitude: number
  longitude: number
  name?: string
  address?: string
}): Promise<void> {}
/** True heading in degrees, every 200 ms. */
export function watchCompass(_listener: (heading: number) => void): () => void {
  return pending()
}

// Camera, album and files
export interface PickedFile {
  path: string
  name: string
  size: number
}
export async function chooseImages(_options?: {
  count?: number
  size?: ('original' | 'compressed')[]
  from?: ('album' | 'camera')[]
  permissionType?: string
}): Promise<PickedFile[]> {
  return pending()
}
export async function chooseVideo(_options?: {
  from?: ('album' | 'camera')[]
  maxSeconds?: number
}): Promise<PickedFile & { seconds: number; width: number; height: number }> {
  return pending()
}
export async function chooseFile(_options?: {
  extensions?: string[]
  count?: number
}): Promise<PickedFile[]> {
  return pending()
}
export async function saveToAlbum(_path: string, _kind?: 'image' | 'video'): Promise<void> {}
export async function openDocument(_path: string): Promise<void> {}

// Scanner, clipboard, calls, other apps
export async function scanCode(_options?: {
  kinds?: ('qr' | 'bar')[]
  permissionType?: string
}): Promise<string> {
  return pending()
}
export async function copyText(_text: string): Promise<void> {}
export async function readClipboard(): Promise<string> {
  return pending()
}
export async function makePhoneCall(_number: string): Promise<void> {}
/** An app's link ("amapuri://…") or Android package; rejects when no app takes it. */
export async function openApp(_target: { link?: string; package?: string }): Promise<void> {}
export function isAppInstalled(_target: { scheme?: string; package?: string }): boolean {
  return pending()
}
export async function openSettings(
  _screen: 'app' | 'location' | 'bluetooth' | 'wifi' | 'notifications',
): Promise<void> {}
export async function openStore(_app: { appleId?: string; package?: string }): Promise<void> {}

// Push
export interface PushMessage {
  title: string
  content: string
  /** A record or JSON text of one. */
  payload: unknown
}
export const push = {
  /** May be "". */
  clientId: async (): Promise<string> => pending(),
  on: (_kind: 'receive' | 'click', _handler: (message: PushMessage) => void): (() => void) => pending(),
  notify: (_message: PushMessage): void => pending(),
}

// Sharing
export interface ShareCard {
  scene: 'session' | 'timeline' | 'favorite'
  href: string
  title: string
  summary?: string
  picture?: string
}
export const share = {
  services: async (): Promise<{ id: string; installed: boolean }[]> => pending(),
  web: async (_card: ShareCard): Promise<void> => pending(),
  picture: async (_path: string, _scene: ShareCard['scene']): Promise<void> => pending(),
  miniProgram: async (_program: { id: string; path?: string; type?: number }): Promise<void> => pending(),
  system: async (_content: { text?: string; href?: string; picture?: string }): Promise<void> => pending(),
}
