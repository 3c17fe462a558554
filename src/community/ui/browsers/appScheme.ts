const FRAME_LIFETIME_MS = 2000

/** Asks the system to open an app. In a hidden frame, a missing app leaves the page as it is. */
export function handToSystem(url: string): void {
  const frame = Object.assign(document.createElement('iframe'), { src: url, hidden: true })
  document.body.append(frame)
  setTimeout(() => frame.remove(), FRAME_LIFETIME_MS)
}
