import { type Component, createApp } from 'vue'

/** Draws a native view above the pages. Returns the function that removes it. */
export function mountLayer(view: Component, props: Record<string, unknown>): () => void {
  const place = document.body.appendChild(document.createElement('div'))
  const root = createApp(view, props)
  root.mount(place)
  return () => {
    if (place.isConnected) root.unmount()
    place.remove()
  }
}
