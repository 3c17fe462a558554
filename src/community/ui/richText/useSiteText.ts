import { onLoad } from '@/kit/pages'
import { type LoadedRecord, useRecord } from '@/kit/state'
import { type InitConfig, useInit } from '@/community/store'
import { formatRichText } from './formatRichText'

/** A rich text of the site's settings, which may still be on their way when its page is reloaded. */
export function useSiteText(read: (config: InitConfig) => string): LoadedRecord<string> {
  const init = useInit()
  const text = useRecord(async () => {
    if (!init.isLoaded) await init.updateInitConfig()
    return formatRichText(read(init.config))
  })
  onLoad(() => text.reload())
  return text
}
