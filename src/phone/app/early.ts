import '@/kit/pages/lostScripts'
import { fetchKey } from '@/kit/storage/key'
import { wearStoredTheme } from '@/kit/system/storedTheme'

// Lies in the document itself, for what can't wait until the app's script has come.
wearStoredTheme()
fetchKey().catch(() => {})
