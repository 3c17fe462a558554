/**
 * Describes notices and app versions; an update is required unless its `updateType` is 2.
 */
export interface Notice {
  id: string
  title: string
  htmlContent: string
}

export interface AppVersion {
  versionNo: string
  /** The release notes. */
  versionDetail: string
  updateType: number
}

const OPTIONAL_UPDATE = 2

export function isUpdateRequired({ updateType }: AppVersion): boolean {
  return updateType !== OPTIONAL_UPDATE
}
