/*
 * Offers the models on sale as one flat list of three levels and describes a single model. The
 * list is built once on loading; each row names its parent through modelParent, so a client can
 * walk down by asking for a level and then for the children of a row. Descriptions are put
 * together on request from the model's own figures.
 */
import { asNumber, asText } from '@/kit/data'
import type { Examples } from '../examples'
import { answers, open } from '../frame'
import { page } from '../paging'
import { type Model, model, models } from '../world/models'

const TOURING_EXTRA_YUAN = 3000

/**
 * The Set keeps the order of first appearance. A name's position becomes its series id, which the
 * style rows look up with indexOf, so both must use this same array.
 */
const series = [...new Set(models.map((entry) => entry.series))]

/**
 * The standard version keeps the model's own id. A model m at 30000 yields m at 30000 and
 * m-touring at 33000.
 */
const configurationsOf = ({ modelId, price }: Model) => [
  { modelId, modelName: '标准版', price },
  { modelId: `${modelId}-touring`, modelName: '旅行版', price: price + TOURING_EXTRA_YUAN },
]

/** Series (3), styles (2) and configurations (1). */
const onSale = [
  ...series.map((name, index) => ({
    modelId: `s${index}`,
    modelLevel: 3,
    modelParent: '',
    modelNameReal: name,
  })),
  ...models.flatMap((entry) => [
    {
      modelId: `style${entry.modelId}`,
      modelLevel: 2,
      modelParent: `s${series.indexOf(entry.series)}`,
      modelName: entry.modelName,
      minPrice: entry.price,
      minPriceModelId: entry.modelId,
    },
    ...configurationsOf(entry).map((row) => ({
      ...row,
      modelLevel: 1,
      modelParent: `style${entry.modelId}`,
    })),
  ]),
]

/**
 * The range is the tank times the reach per litre: 15 L and a reach of 20 give 300 km.
 */
function introduction({ modelName, tank, reach }: Model, isTouring: boolean): string {
  const equipment = isTouring
    ? '另配加高风挡、电加热手把和原厂三箱，说走就走。'
    : '轻装上阵，通勤和周末跑山都合适。'
  return `<h3>${modelName}</h3>
<p>油箱容量 <b>${tank} L</b></p>
<p>续航里程 <b>${tank * reach} km</b></p>
<p>全系标配 ABS、全彩液晶仪表和一年智能服务。</p>
<p>${equipment}</p>`
}

export default answers({
  'POST /openApi/carModel/queryPageNoLoginV2': open(({ data }) => {
    // The parent is optional: without it the whole level is returned.
    const rows = onSale
      .filter(({ modelLevel }) => modelLevel === asNumber(data.modelLevel))
      .filter(({ modelParent }) => !data.modelParent || modelParent === data.modelParent)
    return page(rows, data)
  }),
  'POST /openApi/documentsApi/getDocumentsByModelId': open(({ data, origin }) => {
    const id = asText(data.modelsByParent)
    // An id that differs from the one of the model found means the touring version, so the lookup
    // has to resolve both forms.
    const found = model(id)
    return (
      found && {
        id,
        title: found.modelName,
        showImg: `${origin}/sandbox/pictures/motorcycle-${found.colours[0]?.paint}.svg`,
        htmlContent: data.hasHtmlFlag ? introduction(found, id !== found.modelId) : undefined,
      }
    )
  }),
})

export const examples: Examples = {
  'pages/home/servePage/styleDetail': { from: 'pages/home/servePage/allModels', taps: ['32,800'] },
}
