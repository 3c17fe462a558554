import { request } from '@/kit/network/request'

/** A new release replaces the files that the running one would load its pages from. Only a reload gets past that. */
export async function reloadIfOutdated(): Promise<void> {
  const response = await request({ url: `${location.pathname}?t=${Date.now()}` }).catch(() => undefined)
  if (response?.status !== 200) return
  const html = String(response.data)
  // The script that starts the app names its files.
  const scripts = [...document.head.querySelectorAll('script[type=module]')]
  if (scripts.some((script) => !html.includes(script.getAttribute('src') ?? script.textContent))) {
    location.reload()
  }
}
