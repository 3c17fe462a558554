/*
 * Turns the loosely typed fields of an editor's request into the content and settings of a post.
 * `written` looks up the board, topic, video, files and members that the request names, and leaves
 * out those it can't find instead of refusing. Text is kept as plain paragraphs and, if it is
 * formatted or has blank lines, as HTML too. Charging for something without a positive amount is
 * refused.
 */
import { asList, asNumber, asRecord, asText, type DataRecord, parseJson } from '@/kit/data'
import { flag, words } from '@/kit/fields'
import { refuse } from '../../frame'
import { escapeHtml } from '../../webPage'
import { part, type World } from '../world'
import { type Board, boards } from './boards'
import { bountyOf } from './bounties'
import { DEPARTMENT, type Member, members } from './members'
import type { Attachment, Post, Price, Written } from './post'
import { topics } from './topics'
import { videoCloud } from './videos'

/** The files that were uploaded to be attached, by their ids. */
export const attachments = part(() => new Map<number, { file: Attachment; uploader: string }>())

/** Stands for all members of the board where members are mentioned. */
export const WHOLE_BOARD = '-1'
/** Tells formatted text from typed text, which may hold a "<" too. */
const STARTS_WITH_BLOCK = /^<(p|div|h\d|hr|[ou]l|img|blockquote|pre|table|video|audio)\b/

/**
 * `Number` gives NaN for anything that isn't a number, and the filter drops that along with 0.
 */
const ids = (value: unknown): number[] => words(value).map(Number).filter(Boolean)

const ENTITIES: Record<string, string> = { nbsp: ' ', lt: '<', gt: '>', amp: '&' }

/**
 * The order matters. Closing tags become line breaks before all tags are removed, and entities are
 * decoded last, so that a typed "&lt;b&gt;" ends up as the text "<b>" and isn't removed as a tag.
 * Unknown entities stay as they are.
 */
const paragraphsOf = (html: string): string[] =>
  html
    .replace(/<\/(p|div|h\d|li)>|<br\s*\/?>/gi, '\n')
    .replace(/<[^>]*>/g, '')
    .replace(/&(\w+);/g, (entity, name: string) => ENTITIES[name] ?? entity)
    .split('\n')

/** A post's paragraphs hold no empty ones, so typed text that has blank lines is stored as HTML too. */
const withBlankLines = (typed: string): string | undefined =>
  /\n\s*\n/.test(typed) ? `<p>${typed.split('\n').map(escapeHtml).join('<br>')}</p>` : undefined

/**
 * The list may come as JSON text or as a real list, and its entries as bare paths or as records
 * with an `image`.
 */
const pathsOf = (image: unknown): string[] =>
  asList(typeof image === 'string' ? parseJson(image) : image).map((entry) =>
    asText(asRecord(entry).image ?? entry),
  )

/**
 * A known `type` decides first. `is_weibo` only tells short posts from articles among the rest.
 */
export function kindOf({ type, is_weibo }: DataRecord): Post['kind'] {
  const other = ({ 6: 'video', 11: 'poll', 12: 'question' } as const)[asNumber(type)]
  return other ?? (flag(is_weibo) ? 'short' : 'article')
}

function priceOf(data: DataRecord): Price | undefined {
  const covers = {
    coversText: flag(data.content_pay),
    coversFiles: flag(data.file_pay),
    coversPictures: flag(data.picture_pay),
  }
  // A post that charges for nothing has no price, and its amount isn't even looked at.
  if (!Object.values(covers).includes(true)) return undefined
  const amount = asNumber(data.pay_amount)
  if (amount <= 0) return refuse(400, '请输入支付金额')
  return { ...covers, type: asNumber(data.pay_type), amount, freePercent: asNumber(data.content_rate) }
}

/** The price without what the post doesn't have. A draft keeps all of it. */
export function priceOfParts({ price, paragraphs, files = [], pictures = [] }: Written): Price | undefined {
  if (!price) return undefined
  const covers = {
    coversText: price.coversText && paragraphs.length > 0,
    coversFiles: price.coversFiles && files.length > 0,
    coversPictures: price.coversPictures && pictures.length > 0,
  }
  // A price on text and files, in a post without files, goes on covering the text alone. If
  // nothing it covers is there, the post is free.
  return Object.values(covers).includes(true) ? { ...price, ...covers } : undefined
}

function membersOf(world: World, uids: string[], board?: Board): Member[] {
  // Mentioning the whole board takes the place of any single names beside it, and names nobody if
  // there is no board. Uids without a member are dropped.
  const named = uids.includes(WHOLE_BOARD) ? [...(board?.members ?? [])] : uids
  return named.flatMap((uid) => members(world).byId(uid) ?? [])
}

/** The post that an editor's request describes. `edited` is the post that it replaces. */
export function written(world: World, data: DataRecord, edited?: Post): Written {
  const kind = kindOf(data)
  const content = asText(data.content)
  const html = STARTS_WITH_BLOCK.test(content) ? content : undefined
  // Pictures placed inside formatted text are collected as well, so that `pictures` lists them
  // after the attached ones.
  const inText = [...(html ?? '').matchAll(/<img\b[^>]*?\ssrc="([^"]+)"/g)].map(([, src = '']) => src)
  const board = boards(world).find(({ id }) => id === Number(data.fid))
  const video = videoCloud(world).videos.get(asText(data.video_id))
  // Files that the edited post already has come first, then new uploads. An unknown id gives an
  // empty list, which `flatMap` drops.
  const fileOf = (id: number) =>
    edited?.files.find((file) => file.id === id) ?? attachments(world).get(id)?.file ?? []
  // Typed "a", a blank line and "b" give the paragraphs "a" and "b", while `html` keeps the gap as
  // "<p>a<br><br>b</p>".
  return {
    kind,
    title: asText(data.title),
    paragraphs: (html ? paragraphsOf(html) : content.split('\n'))
      .map((line) => line.trimEnd())
      .filter(Boolean),
    html: html ?? withBlankLines(content),
    pictures: [...pathsOf(data.image), ...inText, asText(data.video_cover || video?.cover)].filter(Boolean),
    video,
    cover: kind === 'article' ? { path: asText(data.cover), mode: asText(data.cover_mode) } : undefined,
    voice: data.audio_url ? { path: asText(data.audio_url), seconds: asNumber(data.audio_time) } : undefined,
    files: ids(data.file_data).flatMap(fileOf),
    goods: ids(data.product_id),
    columns: ids(data.column_id),

    board,
    classId: asNumber(data.class_id),
    topic: topics(world).find(({ id, title }) => id === Number(data.oid) || title === data.topic),
    place: asText(data.address),
    area: {
      address_province: asText(data.address_province),
      address_city: asText(data.address_city),
      address_district: asText(data.address_district),
    },
    mentions: membersOf(world, [...words(data.at_user), ...words(data.at_attention_user)], board),

    audience: asNumber(data.look_jurisdiction),
    invited: membersOf(world, words(data.see_user)),
    invitesDepartment: ids(data.see_department).includes(DEPARTMENT.id),
    price: priceOf(data),
    isNameless: flag(data.is_nameless),
    takesComments: flag(data.is_close_comment ?? 1),
    takesNamelessComments: flag(data.is_support_reply_nameless),
    takesTips: flag(data.reward_open),
    ...bountyOf(data),
  }
}
