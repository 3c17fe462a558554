const RETRY_DELAY_MS = 2000

/** Loads the start's style sheets again that the network has lost: no browser does that by itself. */
export function retryLostStyles(): void {
  // Scripts wait for the sheets above them, so whatever is missing by now has failed.
  for (const link of document.querySelectorAll<HTMLLinkElement>('link[rel=stylesheet]')) {
    if (!hasRules(link)) replace(link)
  }
}

function hasRules({ sheet }: HTMLLinkElement): boolean {
  try {
    return Boolean(sheet?.cssRules.length)
  } catch {
    // Some browsers treat a sheet that failed like one of a foreign site.
    return false
  }
}

function replace(lost: HTMLLinkElement): void {
  const link = Object.assign(document.createElement('link'), { rel: 'stylesheet', href: lost.href })
  link.addEventListener('error', () => setTimeout(replace, RETRY_DELAY_MS, link))
  lost.replaceWith(link)
}
