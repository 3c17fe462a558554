export interface LikeStyle {
  transform?: string
}

interface LikeAnimationOptions {
  /** How far it swings, in degrees. */
  deg?: number
  /** The time between two steps, in ms. */
  intervalTime?: number
  maxStep?: number
  /** How much it has grown halfway through. */
  zoom?: number
}

let stop = (): void => {}

/** Swings a button once and lets it grow. Only one moves at a time. */
export function likeAnimation(
  setStyle: (style: LikeStyle) => void,
  { deg = 15, intervalTime = 20, maxStep = 40, zoom = 0.4 }: LikeAnimationOptions = {},
): void {
  stop()
  let step = 0
  const timer = setInterval(() => {
    step++
    const turn = (2 * Math.PI * step) / maxStep
    const angle = -Math.sin(turn) * deg
    const factor = 1 + (zoom * (1 - Math.cos(turn))) / 2
    setStyle({ transform: `rotate(${angle}deg) scale(${factor})` })
    if (step >= maxStep) stop()
  }, intervalTime)

  stop = () => {
    clearInterval(timer)
    setStyle({})
    stop = () => {}
  }
}
