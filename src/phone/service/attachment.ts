/** A picture or video that belongs to a feedback or a work order. */
export interface Attachment {
  type: 'img' | 'video'
  url: string
  /** The picture to show in a grid; "" for a video without one. */
  thumb: string
  fileName: string
}

export const isVideoName = (name: string): boolean => /\.(mp4|mov|m4v|avi|webm|mkv)(\?|$)/i.test(name)
