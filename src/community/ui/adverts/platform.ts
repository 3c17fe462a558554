import type { AdvertRecord } from '@/community/api/adverts'

/** This app's code in an advert's list of platforms. */
const THIS_APP = '5'

export const isForThisApp = ({ platform }: AdvertRecord): boolean =>
  !platform.length || platform.includes(THIS_APP)
