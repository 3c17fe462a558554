/*
 * Fetches the tags, the carousel and the articles of the discover page. Each request is a quiet
 * POST whose response goes through a reader, so callers get typed rows. The carousel and the
 * articles come from the same endpoint and differ in what they send: a catalogue, or a page with
 * tags.
 */
import { flag, record, text } from '@/kit/fields'
import type { PageOfRows } from '@/kit/lists'
import { BaseUrl } from '@/phone/core/baseUrl'
import { pageOf, rowsOf } from '@/phone/core/http'
import { requestQuietly } from '@/phone/core/requestQuietly'
import { settings } from '@/phone/core/settings'
import { type Article, readArticle, readSlides, type WebArticle } from './model'

/** The names of the tags that are meant to be shown. */
export async function getTagsList(): Promise<string[]> {
  const tags = await requestQuietly('POST', BaseUrl.getTagsList).then(
    rowsOf(record({ tagName: text, selectFlag: flag })),
  )
  return tags.filter(({ selectFlag }) => selectFlag).map(({ tagName }) => tagName)
}

export async function getBannerList(): Promise<WebArticle[]> {
  const catalogue = { catalogUuid: settings.carouselCatalogue }
  // Only the first document counts, as it holds all slides; without a document the carousel is
  // empty.
  const [slides = []] = await requestQuietly('POST', BaseUrl.getDocumentsList, catalogue).then(
    rowsOf(readSlides),
  )
  return slides
}

export const getArticles = (tags: string, pageNum: number, pageSize: number): Promise<PageOfRows<Article>> =>
  requestQuietly('POST', BaseUrl.getDocumentsList, { pageNum, pageSize, pressType: 1, tags }).then(
    pageOf(readArticle),
  )
