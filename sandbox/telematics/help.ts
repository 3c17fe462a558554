import { asText } from '@/kit/data'
import type { Examples } from '../examples'
import { answers, open } from '../frame'
import { page } from '../paging'
import { findFaultCodes } from '../world/faultCodes'

export default answers({
  'POST /openApi/faultDefinitionTra/listForKoRun': open(({ data }) => {
    const { list, total } = page(findFaultCodes(asText(data.searchText)), data)
    return { rows: list, total }
  }),
})

const from = 'pages/home/servePage/helpDocList'

export const examples: Examples = {
  'pages/home/servePage/helpDoc': [
    { name: 'a page', from, taps: ['手机钥匙怎么用'] },
    { name: 'a file', from, taps: ['车主手册'] },
  ],
}
