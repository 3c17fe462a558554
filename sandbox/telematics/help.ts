/*
 * Answers the paged search for fault codes and prepares the help page's examples, which receive a
 * document record as a message.
 */
import { asText } from '@/kit/data'
import type { Examples, Scene } from '../examples'
import { answers, open } from '../frame'
import { page } from '../paging'
import { documentRecord, documents } from '../world/documents'
import { findFaultCodes } from '../world/faultCodes'

export default answers({
  'POST /openApi/faultDefinitionTra/listForKoRun': open(({ data }) => {
    const { list, total } = page(findFaultCodes(asText(data.searchText)), data)
    return { rows: list, total }
  }),
})

/**
 * The title must match exactly. If no document has it, init is undefined, so a document renamed in
 * the world needs its new title here too.
 */
const handOver = (title: string) => (scene: Scene) => {
  const found = documents(scene.world).all.find((document) => document.title === title)
  return { init: found && documentRecord(found, scene.origin) }
}

export const examples: Examples = {
  'pages/home/servePage/helpDoc': [
    { name: 'a page', messages: handOver('手机钥匙怎么用') },
    { name: 'a file', messages: handOver('车主手册') },
  ],
}
