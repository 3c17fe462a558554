import { t } from '@/kit/text'
import { createUploadVideo, getVideoSignature } from '@/community/api/uploads'
import { videoCloudAddress } from '@/community/core/appConfig'
import type { InitConfig } from '@/community/store'
import type { Grant } from './api'

/** What tells the cloud services apart. */
export interface UploadClient {
  /** Asks the back-end for permission; again whenever that has expired. */
  authorise(file: File): Promise<Grant>
  partBytes: number
  parallelParts: number
  retries: number
  retryDelayMs: number
  /** An interrupted upload of the same file goes on where it stopped. */
  resumes: boolean
}

const MB = 1024 * 1024

const alibaba = ({ oss_alibaba_region, oss_user_id }: InitConfig): UploadClient => ({
  async authorise(file) {
    const { UploadAddress, UploadAuth, VideoId } = await createUploadVideo(file)
    if (!UploadAuth) throw new Error(t('videoEditor.failed'))
    const account = { 'X-Region': oss_alibaba_region, 'X-Account-Id': oss_user_id }
    return {
      address: UploadAddress,
      headers: { Authorization: UploadAuth, 'X-Video-Id': VideoId, ...account },
    }
  },
  partBytes: MB,
  parallelParts: 5,
  retries: 3,
  retryDelayMs: 2000,
  resumes: true,
})

const tencent: UploadClient = {
  authorise: async () => ({
    address: videoCloudAddress,
    headers: { Authorization: await getVideoSignature() },
  }),
  partBytes: MB,
  parallelParts: 3,
  retries: 2,
  retryDelayMs: 500,
  resumes: false,
}

/** The client of the service that the site has switched on, if any. */
export function createUploader(config: InitConfig): UploadClient | undefined {
  if (config.ali_video_is_open) return alibaba(config)
  return config.tencent_video_is_open ? tencent : undefined
}
