/*
 * Holds all published documents in one list for each world, filled when the world's `Documents` is
 * made. Everything goes through `publish`, which numbers documents by their place in the list and
 * fills in defaults, so the order of publishing decides the ids. `in` finds documents by
 * catalogue, and `documentRecord` turns one into the record for a client, with full addresses.
 */
import { agreements, articles, guides, nfcGuides, reminders } from './articles'
import { DAY, timeText } from './time'
import { part, type World } from './world'

export interface Document {
  id: string
  catalogNo: string
  catalogName: string
  title: string
  newsAbstract: string
  /** 1: a page, 2: a video, 4: a file. */
  pressType: number
  /** 1: with a picture. */
  newsType: number | null
  tags: string
  time: number
  html: string
  picture: string
}

/** The carousel's catalogue is known to the app by this id alone. */
const CAROUSEL = 'e83e1f78149211eeb48b005056a3698d'

/** The banners of the articles that the carousel shows. */
const SLIDES = ['forest', 'projection', 'rain']

const catalogueNames: Record<string, string> = {
  NEWS: '文章',
  APP_CAR_MANUAL: '使用指南',
  APP_NOTICE_SET: '消息提醒设置',
  NFC_GUIDE: 'NFC 钥匙指南',
  CAROUSEL: '发现页轮播',
  COMMUNITY_ACTIVITY: '社区活动',
  'RIDING-REPORT-ACT': '骑行报告活动',
  ...Object.fromEntries(Object.entries(agreements).map(([no, [title]]) => [no, title])),
}

/** The manuals, which are files, share the guides' number. Whoever looks up its id means them. */
const MANUALS = ['APP_CAR_MANUAL', '车辆说明书'] as const

/**
 * Made ids are "d0c" and the index padded to 29 digits, 32 characters like the carousel's. They
 * follow the order of the names, so a name inserted above shifts the ids after it.
 */
const catalogues = [MANUALS, ...Object.entries(catalogueNames)].map(([catalogNo, catalogName], index) => ({
  catalogNo,
  catalogName,
  uuid: catalogNo === 'CAROUSEL' ? CAROUSEL : `d0c${String(index).padStart(29, '0')}`,
}))

const coverOf = (emoji: string) => `/sandbox/pictures/cover-${emoji}.svg`

type Draft = Pick<Document, 'catalogNo' | 'title'> & Partial<Document> & { text?: string[]; daysAgo?: number }

/** Everything that the brand publishes, from agreements to articles. */
class Documents {
  readonly all: Document[] = []
  readonly catalogues = catalogues

  constructor(private readonly world: World) {
    for (const [title, tag, daysAgo, newsAbstract, ...text] of articles) {
      this.publish({ catalogNo: 'NEWS', title, newsAbstract, text, daysAgo, tags: tag, newsType: 1 })
    }
    for (const [title, emoji, newsAbstract, ...text] of guides) {
      this.publish({ catalogNo: 'APP_CAR_MANUAL', title, newsAbstract, text, picture: coverOf(emoji) })
    }
    for (const [title, ...text] of reminders) this.publish({ catalogNo: 'APP_NOTICE_SET', title, text })
    for (const [catalogNo, [title, ...text]] of Object.entries(agreements)) {
      this.publish({ catalogNo, title, text })
    }
    // The place in the list serves as the age in days, so the first guide is the newest.
    nfcGuides.forEach(([title, ...text], daysAgo) =>
      this.publish({ catalogNo: 'NFC_GUIDE', title, text, daysAgo }),
    )
    // Picks by position, which are the ids 1007 to 1009. Articles have to be published first for
    // these places to be theirs, and the three slides need three documents.
    const carousel = this.all.slice(6, 9).map(({ id }, index) => ({
      src: `/sandbox/pictures/promotion-${SLIDES[index]}.svg`,
      url: `/sandbox/documents/${id}`,
    }))
    this.publish({ catalogNo: 'CAROUSEL', title: '发现', html: JSON.stringify(carousel) })
    this.publishManuals()
  }

  /** By the catalogues' numbers or their own ids. */
  in(wanted: string[]): Document[] {
    // Goes by way of the names because two catalogues share the number APP_CAR_MANUAL. That number
    // finds guides and manuals together, while the id of either finds only its own.
    const names = catalogues
      .filter(({ catalogNo, uuid }) => wanted.includes(catalogNo) || wanted.includes(uuid))
      .map(({ catalogName }) => catalogName)
    return this.all.filter((document) => names.includes(document.catalogName))
  }

  /**
   * `own` is spread last, so whatever the caller gives replaces the default. That is how the
   * carousel puts JSON in `html` where others get paragraphs made from `text`.
   */
  publish({ text = [], daysAgo = 120, ...own }: Draft): void {
    // The first document gets 1001. Ids stay unique as long as nothing is taken out of the list.
    const id = String(1001 + this.all.length)
    this.all.push({
      id,
      catalogName: catalogueNames[own.catalogNo] ?? '',
      newsAbstract: '',
      pressType: 1,
      newsType: null,
      tags: '',
      time: this.world.now - daysAgo * DAY,
      html: text.map((line) => `<p>${line}</p>`).join('\n'),
      picture: `/sandbox/pictures/landscape-${id}.svg`,
      ...own,
    })
  }

  private publishManuals(): void {
    const [catalogNo, catalogName] = MANUALS
    this.publish({
      catalogNo,
      catalogName,
      title: '车主手册',
      newsAbstract: '仪表、操作、保养周期与保修条款。',
      picture: coverOf('blue-book'),
      pressType: 4,
      html: JSON.stringify({ filePath: '/sandbox/files/manual.pdf' }),
      daysAgo: 30,
    })
    // Without a `catalogName` of its own, this video gets the name that belongs to the number and
    // is listed among the guides, unlike the file above.
    this.publish({
      catalogNo,
      title: '一分钟看懂出发前检查',
      newsAbstract: '胎压、链条、灯光和刹车，出发前看一遍。',
      pressType: 2,
      daysAgo: 150,
    })
  }
}

export const documents = part((world) => new Documents(world))

/**
 * `html`, `picture` and `time` are taken out and returned in other forms under other names. Paths
 * in `html` get the origin put before "/sandbox/", also inside the JSON of the carousel and the
 * manual, so they have to be stored without one or it would appear twice.
 */
export function documentRecord(document: Document, origin: string) {
  const { html, picture, time, ...own } = document
  return {
    ...own,
    htmlContent: html.replaceAll('/sandbox/', `${origin}/sandbox/`),
    htmlCompletePath: `${origin}/sandbox/documents/${document.id}`,
    videoPath: document.pressType === 2 ? `${origin}/sandbox/videos/ride-0.webm` : '',
    showImg: origin + picture,
    createTime: timeText(time),
    releaseTime: timeText(time),
  }
}
