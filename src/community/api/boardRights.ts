import { flag, given, record, text, unlessZero } from '@/kit/fields'
import { dataOf, http } from '@/community/core/http'
import type { Id } from './arguments'

// What the viewer may do on a board. Every link to a post may ask, so it loads with the start.

const boardLogo = record({ id: text, name: text, logo: text, pay_forum_open: given })

/** Whether the viewer can join at once, and otherwise the hint for the application. */
export const getBlockPower = ({ fid, action = 'audit' }: { fid: Id; action?: string }) =>
  http
    .post('/agapi/com/getBlockPower', { fid, action })
    .then(dataOf(record({ audit: flag, audit_message: text, fid: boardLogo })))

/** The viewer's rights on a board. `action` lists those to check, from "visit,audit,send_thread". */
export const getForumPower = ({ fid, action }: { fid: Id; action: string }) =>
  http.post('/agapi/visit_audit/get_forum_power', { fid, action }).then(
    dataOf(
      record({
        visit: record({ visit: flag }),
        audit: record({ audit: flag, fid: boardLogo }),
        send_thread: record({ send_thread: flag }),
        /** `is_user`: false only if the board has a paid membership that the viewer doesn't hold. */
        user: record({ is_user: unlessZero }),
      }),
    ),
  )
