import { fetchKey } from '@/kit/storage/key'

// Lies in the document itself: the browser fetches the key while the app's script is on its way.
fetchKey().catch(() => {})
