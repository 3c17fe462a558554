/**
 * Holds the limits for photos and signatures, and the nickname check.
 */
export const MAX_PHOTOS = 9
export const MAX_SIGNATURE_LENGTH = 200

export function isValidNickname(name: string, { min, max }: { min: number; max: number }): boolean {
  // The first pattern also rejects an empty name, and the second rejects digits alone, such as
  // "12345". Both bounds are inclusive, and a Chinese character counts as one.
  return /^[\u4e00-\u9fa5\w-]+$/.test(name) && !/^\d+$/.test(name) && name.length >= min && name.length <= max
}
