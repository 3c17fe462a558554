export { reportDashboardVersion } from './instrumentReport'
export { checkActivity, checkRidingReport } from './offers'
export { checkAppVersion, clickCheckAppVersion, hasNewAppVersion } from './versionCheck'
