import { webStorage } from '@/kit/storage'

/** Answers arrive late: the test tells whether the member who asked is still the one who is signed in. */
export function watchSession(): () => boolean {
  const token = webStorage.get('token')
  return () => webStorage.get('token') === token
}
