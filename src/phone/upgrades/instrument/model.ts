export const STEP = {
  ready: 0,
  downloading: 1,
  joining: 2,
  connected: 3,
  upgrading: 4,
  restarting: 5,
  done: 6,
} as const
export type Step = (typeof STEP)[keyof typeof STEP]

export const isInstrumentWifi = (name: string): boolean => name.startsWith('LFRIDE-')
/** A phone that hides its Wi-Fi's name can be on the instrument's. */
export const mayBeInstrumentWifi = (name: string): boolean => !name || isInstrumentWifi(name)

/** What a step shows. All texts are keys. */
export interface StepScreen {
  /** Which of the four stages it belongs to. */
  stage: number
  text?: string
  note?: string
  /** What is going on, beside a spinner or above a progress bar. */
  activity?: string
  button?: { text: string; action: 'downloadPackage' | 'goToWiFiSettings' | 'startUpgrade' }
}

const JOIN = { text: 'instrument.join', action: 'goToWiFiSettings' } as const

const SCREENS: Record<Step, StepScreen> = {
  [STEP.ready]: {
    stage: 0,
    text: 'instrument.beforeDownload',
    button: { text: 'instrument.download', action: 'downloadPackage' },
  },
  [STEP.downloading]: { stage: 0, text: 'instrument.duringDownload', activity: 'instrument.downloading' },
  [STEP.joining]: {
    stage: 1,
    text: 'instrument.joinInSettings',
    note: 'instrument.comeBack',
    activity: 'instrument.detecting',
    button: JOIN,
  },
  [STEP.connected]: {
    stage: 2,
    text: 'instrument.keepWifi',
    button: { text: 'app.ota8', action: 'startUpgrade' },
  },
  [STEP.upgrading]: { stage: 2, text: 'instrument.keepWifi', activity: 'upgrades.running' },
  [STEP.restarting]: { stage: 2, text: 'instrument.joinAgain', button: JOIN },
  [STEP.done]: {
    stage: 3,
    text: 'instrument.done',
    button: { text: 'instrument.leave', action: 'goToWiFiSettings' },
  },
}

export function screenOf(step: Step, isWifiConnected: boolean): StepScreen {
  return step === STEP.restarting && isWifiConnected
    ? { stage: 2, activity: 'instrument.restarting' }
    : SCREENS[step]
}
