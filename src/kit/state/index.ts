export { type Action, useAction } from './action'
export { inTurn } from './inTurn'
export { useLatest } from './latest'
export { lastTap } from './lastTap'
export { afterRefusal } from './afterRefusal'
export { quickTap } from './quickTap'
export { type LoadedRecord, type LoadOptions, useRecord } from './record'
export { settle } from './settle'
export {
  type Remedy,
  remedyFor,
  setFailureHandler,
  setRemedies,
  showFailure,
  showLoadFailure,
} from './showFailure'
