let latest: HTMLMediaElement | undefined

/** Lets one recording sound at a time: a player's `play` event pauses the one that was started before. */
export function soundAlone({ target }: Event): void {
  if (!(target instanceof HTMLMediaElement) || target.muted || target === latest) return
  latest?.pause()
  latest = target
}

/** A microphone would record what plays. */
export const silence = (): void => latest?.pause()
