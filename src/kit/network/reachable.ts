import { withTimeout } from '../timeout'

const ANSWER_WAIT_MS = 5000

/** Whether an address answers soon; with "no-cors", also if another site keeps its content from us. */
export const isReachable = (address: string, mode?: 'no-cors'): Promise<boolean> =>
  withTimeout(fetch(address, { method: 'HEAD', mode }), ANSWER_WAIT_MS).then(
    () => true,
    () => false,
  )
