import { asRecords, parseJson } from '@/kit/data'
import { number, record, text } from '@/kit/fields'

/** What the article page shows and shares. */
export interface WebArticle {
  src: string
  title: string
  imgurl: string
}

/** The `newsType` of an article with a picture. */
export const ILLUSTRATED = 1

export type Article = ReturnType<typeof readArticle>
export const readArticle = record({
  id: text,
  title: text,
  newsAbstract: text,
  newsType: number,
  showImg: text,
  createTime: text,
  htmlCompletePath: text,
})

export function webArticleOf({ htmlCompletePath, title, showImg }: Article): WebArticle {
  return { src: htmlCompletePath, title, imgurl: showImg }
}

/** The carousel is a document whose content is a JSON list of pictures (`src`) with their links (`url`). */
export function readSlides({ title, htmlContent }: Record<string, unknown>): WebArticle[] {
  return asRecords(parseJson(text(htmlContent))).map(({ src, url }) => ({
    src: text(url),
    title: text(title),
    imgurl: text(src),
  }))
}
