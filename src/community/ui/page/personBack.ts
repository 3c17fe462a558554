import { onBackRequest } from '@/kit/pages'

/** Makes the system's back do what the page's own button does. */
export function onPersonBack(closePage: () => unknown): void {
  onBackRequest((by) => {
    if (by !== 'program') void closePage()
    return by === 'program'
  })
}
