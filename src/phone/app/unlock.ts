import { openProtectedStorage } from '@/kit/storage/protected'

// `main` imports this before all else: the browser fetches the key while the rest of the app is being evaluated.
void openProtectedStorage()
