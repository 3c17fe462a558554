import { asRecord, asRecords, asText } from '@/kit/data'
import { previewImage } from '@/community/core/appBridge'
import { configBaseUrl } from '@/community/core/appConfig'

/** Texts contain an emoji's code. Its still and animated pictures have the same file name in two folders. */
export interface Emoji {
  alt: string
  url: string
}

export interface EmojiGroup {
  emojiName: string
  emojiSort: number
  /** Pickers show this group's emoji small. */
  minEmoji: boolean
  emojiDir: string
  dynamicEmojiDir: string
  emojiList: Emoji[][]
}

const ROOT = 'public/static/emoji/'
const STILL = 'emojistatic'
const MOVING = 'emoji'

export const emojiPath = `${ROOT}${STILL}/`
const dynamicEmojiPath = `${ROOT}${MOVING}/`

/** In the order in which pickers show them. */
const NAMES = {
  Kiss: 'Face Blowing a Kiss',
  Tears: 'Face with Tears of Joy',
  Cry: 'Loudly Crying Face',
  Smiling: 'Smiling Face with Open Hands',
  Confound: 'Confounded Face',
  Mask: 'Face with Medical Mask',
  Zany: 'Zany Face',
  Vomit: 'Face Vomiting',
  Kissing: 'Kissing Face',
  Fearful: 'Fearful Face',
  Pleading: 'Pleading Face',
  Scream: 'Face Screaming in Fear',
  AngryFace: 'Angry Face',
  Zipper: 'Zipper-Mouth Face',
  Expressionless: 'Expressionless Face',
  SpiralEyes: 'Face with Spiral Eyes',
  Shushing: 'Shushing Face',
  MoneyMouth: 'Money-Mouth Face',
  ThumbsUp: 'Thumbs Up Light Skin Tone',
  ThumbsDown: 'Thumbs Down Light Skin Tone',
  Victory: 'Victory Hand Light Skin Tone',
  Ok: 'OK Hand Light Skin Tone',
  Pingching: 'Pinching Hand Light Skin Tone',
  Hands: 'Folded Hands Light Skin Tone',
  Clap: 'Clapping Hands Light Skin Tone',
  OpenHands: 'Open Hands Light Skin Tone',
  Waing: 'Waving Hand Light Skin Tone',
  Writing: 'Writing Hand Light Skin Tone',
  PigFace: 'Pig Face',
  Cat: 'Cat with Wry Smile',
  Blowfish: 'Blowfish',
  Yen: 'Yen Banknote',
  Triangular: 'Triangular Flag',
  Heart: 'Beating Heart',
  Broken: 'Broken Heart',
  '1st': '1st Place Medal',
  '2nd': '2nd Place Medal',
  '3rd': '3rd Place Medal',
  Selfie: 'Selfie Light Skin Tone',
  Teacup: 'Teacup Without Handle',
  New: 'New Button',
  Check: 'Check Mark Button',
  Anger: 'Anger Symbol',
  Acceptable: 'Japanese Acceptable Button',
  Hundred: 'Hundred Points',
  Crab: 'Crab',
  MoneyBag: 'Money Bag',
  Zzz: 'Zzz',
  Bomb: 'Bomb',
}

const files = new Map<string, string>(
  Object.entries(NAMES).map(([code, name]) => [`[${code}]`, `${name}.png`] as const),
)

export const emojiList: { newFluentEmojis: { imgArr: EmojiGroup[] } } = {
  newFluentEmojis: {
    imgArr: [
      {
        emojiName: 'newList',
        emojiSort: 3,
        minEmoji: true,
        emojiDir: STILL,
        dynamicEmojiDir: MOVING,
        emojiList: [[...files].map(([alt, url]) => ({ alt, url }))],
      },
    ],
  },
}

export function emojiAddress({ emojiDir }: EmojiGroup, { url }: Emoji): string {
  return `${configBaseUrl}${ROOT}${emojiDir}/${url}`
}

/** Splits a text into plain strings and the emoji between them. */
export function splitEmotion(text: string): (string | (Emoji & { src: string }))[] {
  return text
    .split(/(\[[^[\]()|]*\])/)
    .filter(Boolean)
    .map((piece) => {
      const url = files.get(piece)
      return url ? { alt: piece, url, src: configBaseUrl + emojiPath + url } : piece
    })
}

/** For where no pictures can be shown, such as a card in another app. */
export const withoutEmoji = (text: string): string =>
  splitEmotion(text)
    .filter((piece) => typeof piece === 'string')
    .join('')

/** Replaces emoji codes in HTML with pictures. Show the result only through `SafeHtml`. */
export function parseEmotion(text: string, size = 24): string {
  const style = `width:${size}px;height:${size}px;vertical-align:middle;`
  return splitEmotion(text)
    .map((piece) =>
      typeof piece === 'string'
        ? piece
        : `<img alt="${piece.alt.slice(1, -1)}" style="${style}" src="${piece.src}"/>`,
    )
    .join('')
}

/**
 * Previews a text's animated emoji, starting at the tapped one. Mode 1 takes a comment with `content`; mode 2 takes
 * rich text, as a list of nodes or a record with `nodes`.
 */
export async function previewEmoji(item: unknown, mode: 1 | 2, tappedSrc: string): Promise<void> {
  const urls = (mode === 1 ? picturesOfText(item) : picturesOfNodes(item)).map(toMoving)
  if (!urls.length) return
  const current = Math.max(urls.indexOf(toMoving(tappedSrc)), 0)
  await previewImage({ urls, current }).catch((reason) => console.warn(reason))
}

export const toMoving = (address: string): string => address.replace(emojiPath, dynamicEmojiPath)

function picturesOfText(comment: unknown): string[] {
  return splitEmotion(asText(asRecord(comment).content)).flatMap((piece) =>
    typeof piece === 'string' ? [] : piece.src,
  )
}

function picturesOfNodes(item: unknown): string[] {
  return asRecords(asRecord(item).nodes ?? item)
    .map(({ attr }) => asText(asRecord(attr).src))
    .filter(Boolean)
}

/** The emoji panel's delete key takes a code of up to three letters whole, and else one character. */
export function delEmoji(text: string): string {
  return text.replace(/\[[^[]{1,3}\]$|.$/su, '')
}
