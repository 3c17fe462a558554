import { randomUUID } from 'node:crypto'
import { HOUR } from '../time'
import { part, type World } from '../world'

export interface CloudVideo {
  id: string
  /** Paths on this server. */
  path: string
  cover: string
}

/** The back-end's permission to upload. Alibaba's names the video in advance. */
export interface Grant {
  uid: string
  expires: number
  videoId?: string
}

export interface Upload {
  uid: string
  type: string
  /** An empty place for each part that has yet to arrive. */
  parts: (Blob | undefined)[]
}

/** What the video service holds. */
export const videoCloud = part(() => ({
  grants: new Map<string, Grant>(),
  uploads: new Map<string, Upload>(),
  videos: new Map<string, CloudVideo & { file: Blob }>(),
  breaksHalfway: false,
}))

/** Returns the credential that the service accepts. */
export function grantUpload(world: World, uid: string, videoId?: string): string {
  const credential = randomUUID()
  videoCloud(world).grants.set(credential, { uid, videoId, expires: world.now + HOUR })
  return credential
}
