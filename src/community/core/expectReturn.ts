import { webStorage } from '@/kit/storage'

/**
 * Call it before the browser leaves for an outside page that leads back. `websiteConfig.js` then keeps the environment and
 * the language, which the return address doesn't name.
 */
export function expectReturn(): void {
  webStorage.set('expectsReturn', true)
}
