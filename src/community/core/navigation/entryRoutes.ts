/*
 * Sends a configured entry to its page by number. Fixed targets come first, a board also needs its
 * id, and some numbers only show a notice. A number that is in none of these, such as 14, does
 * nothing.
 */
import { toast } from '@/kit/feedback'
import { t } from '@/kit/text'
import { routerTo } from '.'
import type { Route } from '../routes'

/** The routes of the entries that the back office configures, by entry type. */
const targets: Record<number, Route> = {
  1: '/pages/index/index',
  2: '/pages/forum-page/classify-first',
  4: '/pages/mix-mall/index/index',
  5: '/packageB/category/category',
  6: '/packageB/seckill/list',
  7: '/packageB/group/list',
  8: '/packageB/coupon-page/coupon',
  10: '/pages/user/index',
  11: '/user/sign-in/sign-in',
  12: '/user/sign-in/task-center',
}
const BOARD = 3
const planned = [9, 13]

/** @public */
export async function customNavigateTo(type: number, id?: number | string): Promise<void> {
  // An `id` is ignored for these types; only a board puts it into the address.
  const url = targets[type]
  if (url) await routerTo({ url })
  else if (type === BOARD && id) await routerTo({ url: '/packageA/forum-detail/normal', query: { fid: id } })
  else if (type === BOARD) toast(t('place.noBoard'))
  else if (planned.includes(type)) toast(t('place.planned'))
}
