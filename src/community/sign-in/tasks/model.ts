import dayjs from 'dayjs'
import type { TaskRecord } from '@/community/api/signIn'

/** The back-end's numbers. */
export const TaskKind = { daily: 1, weekly: 2, newcomer: 3, advanced: 4 } as const

const NEWCOMER_DAYS = 15

/** Tasks that play a rewarded advert, which a web page can't. */
const ADVERT_TASKS = ['guankanguanggao', 'REWARD_VIDEO_1']

/** The back-end still names some pages by a former route. */
const MOVED_ROUTES = new Map([['/packageC/message-page/index', '/pages/message-page/index']])

export const isListed = ({ jifenflag }: TaskRecord): boolean => !ADVERT_TASKS.includes(jifenflag)

export const isFinished = ({ done, require }: TaskRecord): boolean => done >= require

/** A task may name several routes, joined by "|"; the last one is this app's. */
export function routeOf({ url }: TaskRecord): string {
  const route = url.slice(url.lastIndexOf('|') + 1)
  return MOVED_ROUTES.get(route) ?? route
}

/** `registeredAt` is in Unix seconds, and 0 if it isn't known. */
export const isNewcomer = (registeredAt: number): boolean =>
  registeredAt > 0 && dayjs().diff(dayjs.unix(registeredAt), 'day') <= NEWCOMER_DAYS
