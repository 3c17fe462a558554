/*
 * Answers requests for articles, guides, tags and the catalogue tree from the documents of the
 * simulated world. Three listings start from the same selection by catalogue, tag and press type,
 * newest first, and turn the documents into records with the caller's origin. The search listing
 * puts matching fault codes behind the guides. The situations publish further documents whose html
 * holds a JSON array instead of markup.
 */
import { asNumber, asText, type DataRecord } from '@/kit/data'
import { isEnglish } from '../english'
import type { Examples } from '../examples'
import { answers, type Call, open, type Situations } from '../frame'
import { page } from '../paging'
import { tags } from '../world/articles'
import { type Document, documentRecord, documents } from '../world/documents'
import { findFaultCodes } from '../world/faultCodes'
import { lastQuarter } from '../world/time'
import { matchesSearch, words } from '../world/words'

/** The documents of the catalogues that the request names by number or id; the news by default. */
function chosen({ world, data }: Call): Document[] {
  // Each field may hold one value or an array, as flat() merges both. The news is used only if no
  // entry has any text, so a single named catalogue is enough to keep it out.
  const wanted = [data.catalogNos, data.catalogNo, data.catalogUuid].flat().map((entry) => asText(entry))
  const named = wanted.some(Boolean) ? wanted : ['NEWS']
  // A tag matches by the document's own key or by its entry in tags, because getTagList hands out
  // keys or values depending on the locale. The sort reorders the array that filter has just made,
  // not a list of the world.
  return documents(world)
    .in(named)
    .filter((document) => !data.tags || [document.tags, tags[document.tags]].includes(asText(data.tags)))
    .filter((document) => !data.pressType || document.pressType === asNumber(data.pressType))
    .sort((one, other) => other.time - one.time)
}

function rows(found: Document[], data: DataRecord, origin: string) {
  // Paging comes before the conversion, so only documents on the requested page are turned into
  // records.
  const { list, total } = page(found, data)
  return { rows: list.map((document) => documentRecord(document, origin)), total }
}

export default answers({
  'POST /openApi/documentsApi/getDocumentsList': open((call) => rows(chosen(call), call.data, call.origin)),
  'POST /openApi/documentsApi/getDocumentsUseMost': open((call) => {
    const found = page(chosen(call), call.data)
    return { ...found, list: found.list.map((document) => documentRecord(document, call.origin)) }
  }),
  'POST /openApi/documentsApi/getDocumentsAndFaultList': open((call) => {
    const text = asText(call.data.searchText)
    const guides = chosen(call)
      .filter(({ title, newsAbstract }) => matchesSearch(title, text) || matchesSearch(newsAbstract, text))
      .map((document) => documentRecord(document, call.origin))
    // Without search text no fault codes are added. The English description falls back to the
    // Chinese one if words has no entry for it.
    const faults = (text ? findFaultCodes(text) : []).map(({ id, pCode, desccn }) => ({
      id,
      catalogName: '故障码',
      newsAbstract: `${pCode} ${(isEnglish(call.headers.locale) && words[desccn]) || desccn}`,
      newsType: 2,
    }))
    // Both kinds are joined before paging, so the total counts them together and a page can run
    // from the last guides into the first faults.
    const { list, total } = page([...guides, ...faults], call.data)
    return { rows: list, total }
  }),
  'POST /openApi/documentsApi/getTagList': open(({ headers }) => {
    // Keys and values come in the same order, so a tag keeps its id in both languages.
    const names = isEnglish(headers.locale) ? Object.values(tags) : Object.keys(tags)
    return names.map((tagName, index) => ({ id: index + 1, tagName, selectFlag: 1 }))
  }),
  'POST /openApi/documentsApi/getCatalogTree': open(({ world }) => documents(world).catalogues),
})

export const situations: Situations = {
  'activity running': (world) =>
    documents(world).publish({
      catalogNo: 'COMMUNITY_ACTIVITY',
      title: '周末去看日出',
      html: JSON.stringify([{ src: '/sandbox/posters/sunrise.svg', url: '/packageC/activity/detail?id=32' }]),
    }),
  'ride report ready': (world) =>
    documents(world).publish({
      catalogNo: 'RIDING-REPORT-ACT',
      title: '季度骑行报告',
      html: JSON.stringify([
        {
          src: '/sandbox/posters/report.svg',
          url: Object.values(lastQuarter(world.now)).join('-'),
          ...lastQuarter(world.now),
          type: 'QUARTERLY',
        },
      ]),
    }),
}

export const examples: Examples = {
  'pages/home/findPage/webview': {
    from: 'pages/home/findPage/findPage',
    taps: ['日出前出发：云顶山 41 道弯骑行指南'],
  },
}
