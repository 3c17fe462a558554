/*
 * Answers the points pages with the movement types, the rider's movements and the balances. The
 * type list serves twice: its order numbers the types for the filter menu, and typeOf gives a
 * movement the same number when the log is filtered.
 */
import { asNumber } from '@/kit/data'
import { answers, open } from '../frame'
import { rowsOfPage } from '../paging'
import { type Bill, isPointKind, ledger, POINT_KINDS, toUnits } from '../world/community/ledger'
import { timeText } from '../world/time'

/** A movement belongs to the first type that it matches. */
const TYPES: [name: string, matches: (bill: Bill) => boolean][] = [
  ['积分兑换', ({ route }) => Boolean(route?.includes('/points-order/'))],
  ['日常奖励', ({ type }) => type === 'income'],
  ['邀请奖励', ({ type }) => type === 'promotion'],
  ['购物抵扣', ({ type }) => type === 'mall' || type === 'spending'],
  ['问答悬赏', ({ type }) => /^(bounty|answer|onlooker)/.test(type)],
  ['打赏', ({ type }) => type.startsWith('tip')],
  ['其他', () => true],
]

/**
 * Counts from 1, which leaves 0 free to mean no filter. A spending bill whose route holds
 * /points-order/ is type 1 and not 4, because the first match wins. The last entry matches
 * everything, so the result is never 0.
 */
const typeOf = (bill: Bill): number => TYPES.findIndex(([, matches]) => matches(bill)) + 1

export default answers({
  'GET /commonapi/index/myScoreLogType': open(() =>
    TYPES.map(([name], place) => ({ type: place + 1, name })),
  ),
  'GET /commonapi/index/myScoreLog'({ world, rider, data }) {
    const kind = isPointKind(data.flag) ? data.flag : 'score'
    const type = asNumber(data.type)
    // Movements of zero cents are left out whatever the filter.
    const bills = ledger(world)
      .of(rider.userId)
      .bills.filter((bill) => bill.currency === kind && bill.cents && (!type || typeOf(bill) === type))
    return rowsOfPage(bills, data).map(({ id, info, cents, time }) => ({
      id,
      explain: info,
      num: `${cents > 0 ? '+' : ''}${toUnits(cents)}`,
      create_time: timeText(time),
    }))
  },
  'GET /commonapi/index/myScore'({ world, rider }) {
    const account = ledger(world).of(rider.userId)
    const kinds = Object.keys(POINT_KINDS).filter(isPointKind)
    return kinds.map((flag) => ({ name: POINT_KINDS[flag], value: toUnits(account.balance(flag)) }))
  },
})
