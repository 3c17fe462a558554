import { request } from '@/kit/network/request'
import { newestLayer } from './layers'
import { whileHere } from './navigation'

/** A new release replaces the files that the running one would load its pages from. Only a reload gets past that. */
export async function reloadIfOutdated(): Promise<void> {
  const layer = newestLayer()
  const response = await whileHere(request({ url: `${location.pathname}?t=${Date.now()}` })).catch(
    () => undefined,
  )
  // Whoever has turned to another page, or opened something on this one, may be typing or paying there.
  if (response?.status !== 200 || newestLayer() !== layer) return
  const html = String(response.data)
  // The script that starts the app names its files.
  const scripts = [...document.head.querySelectorAll('script[type=module]')]
  if (scripts.some((script) => !html.includes(script.getAttribute('src') ?? script.textContent))) {
    location.reload()
  }
}
