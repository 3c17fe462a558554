/*
 * Serves the work of a board's moderators: applications to join or to moderate, content held for
 * review, and reports. Functions near the top compute from the world what still waits in the given
 * boards. The list routes page through their results, and the deciding routes hand the same
 * functions to `named`, which turns the request's ids into rows. A row leaves its list once a
 * decision changes the state that these functions filter on. The deciding routes resolve all the
 * ids before they change anything, so a refused request leaves the world as it was.
 */
import { asList, asText } from '@/kit/data'
import type { Examples, Scene } from '../examples'
import { answers, refuse, type RiderCall } from '../frame'
import { rowsOfPage } from '../paging'
import { type Application, applications, apply, decide } from '../world/community/applications'
import type { Board } from '../world/community/boards'
import { commentRecord } from '../world/community/commentRecords'
import { type HeldComment, heldComments } from '../world/community/heldComments'
import { notify } from '../world/community/notices'
import { memberOf, members, userRecord } from '../world/community/members'
import type { Post } from '../world/community/post'
import { postRecord } from '../world/community/postRecords'
import { posts } from '../world/community/posts'
import { boardRecord, viewOf } from '../world/community/records'
import { reports } from '../world/community/reports'
import { moderates } from '../world/community/rights'
import { pushToRobots } from '../world/community/robots'
import { SAMPLE } from '../world/community/samplePosts'
import { DAY, timeText } from '../world/time'
import { boardOf } from './boards'
import { boardName, chosenBoards, moderated, mustModerate, mute } from './moderation'

// What waits for a moderator's decision, in the given boards.

const waitingApplications = ({ world }: RiderCall, boards: Board[], kind: Application['kind']) =>
  applications(world).filter((it) => it.kind === kind && it.status === 'pending' && boards.includes(it.board))

function waitingContent({ world }: RiderCall, boards: Board[]): (HeldComment | Post)[] {
  // Posts without a board drop out here, and so do the held comments below them, because the next
  // step keeps a comment only if its post is in this list.
  const inBoards = posts(world).all.filter(({ board }) => board && boards.includes(board))
  const comments = heldComments(world).filter(({ comment }) => inBoards.includes(comment.post))
  return [...comments, ...inBoards.filter(({ isInReview }) => isInReview)]
}

/** The open reports on content that still exists. Reports on members go to the site's staff instead. */
const waitingReports = ({ world }: RiderCall, boards: Board[]) =>
  reports(world).flatMap((report) => {
    // Returning an empty array drops the report and returning an object keeps it, so `flatMap`
    // filters and maps in one pass.
    const { id, subject, isOpen } = report
    if (!isOpen || 'uid' in subject) return []
    // Only a comment has a `post`, so that key tells the two subjects apart. A reported comment
    // gives its post and itself; a reported post gives itself and no comment.
    const [post, comment] = 'post' in subject ? [subject.post, subject] : [subject, undefined]
    // Content can be removed while a report on it is open. Such a report stops being listed,
    // though its `isOpen` stays true.
    const isThere = posts(world).all.includes(post) && (!comment || posts(world).comment(comment.id))
    const { board } = post
    return isThere && board && boards.includes(board) ? { id, report, subject, post, comment, board } : []
  })

/** The rows that `ids` names. Refuses the request if any of them isn't this moderator's to decide. */
function named<Row extends { id: number }>(call: RiderCall, waiting: (boards: Board[]) => Row[]): Row[] {
  // Takes all the boards this rider moderates, not the ones chosen for a list, so an id from any
  // of them can be decided.
  const boards = moderated(call)
  // The rows have numeric ids and are compared with `===`, so ids that arrive as text must become
  // numbers first.
  const ids = asList(call.data.ids).map(Number)
  if (!boards.length) return refuse(400, '没有权限')
  if (!ids.length) return refuse(400, '参数错误')
  const rows = waiting(boards)
  // Resolves every id before the caller's loop starts. With ids 4 and 9, where 9 has already been
  // decided, the request is refused and 4 stays undecided too.
  return ids.map((id) => rows.find((row) => row.id === id) ?? refuse(400, '该记录已处理或无权处理'))
}

function verdictOf({ data }: RiderCall, allowed: string[]) {
  const [verdict, reason] = [asText(data.verdict), asText(data.reason).trim()]
  if (!allowed.includes(verdict)) return refuse(400, '参数错误')
  // Only `refuse` needs a reason, and one of blanks counts as none because it was trimmed. `pass`
  // and `delete` go through with an empty reason.
  return verdict === 'refuse' && !reason ? refuse(400, '请填写理由') : { verdict, reason }
}

const DONE = { info: '操作成功' }

/**
 * Uses `||` so that an empty title also falls back to the first paragraph; a post with neither
 * gives an empty text.
 */
const summaryOf = ({ title, paragraphs }: Post) => title || (paragraphs[0] ?? '')

/**
 * Called once for each kind while the routes are built; the function it returns answers the
 * requests.
 */
const decideApplications = (kind: Application['kind']) => (call: RiderCall) => {
  const { verdict, reason } = verdictOf(call, ['pass', 'refuse'])
  for (const application of named(call, (boards) => waitingApplications(call, boards, kind))) {
    // A missing reason is what marks an acceptance. A refusal has a text here, since `verdictOf`
    // lets none through without one.
    decide(call.world, application, verdict === 'pass' ? undefined : reason)
  }
  return DONE
}

/** Publishes or drops what was in review. */
function release({ world }: RiderCall, content: HeldComment | Post, isPassed: boolean) {
  // A post has `comments` but no `comment`, so this key identifies a held comment.
  if ('comment' in content) {
    const { comment, below } = content
    // Taken off the held list whatever the verdict, or it would keep waiting. A comment that
    // passes is then added to its post; one that doesn't is simply not added anywhere.
    heldComments(world).splice(heldComments(world).indexOf(content), 1)
    if (isPassed) posts(world).addComment(comment, below)
    return { author: comment.author, post: comment.post, summary: comment.text }
  }
  if (isPassed) {
    // Clearing this flag is what ends a post's wait, and `figures` counts a post as written only
    // once it is cleared.
    content.isInReview = false
    pushToRobots(world, content)
  } else posts(world).remove(content)
  return { author: content.author, post: content, summary: summaryOf(content) }
}

function decideContent(call: RiderCall) {
  const { verdict, reason } = verdictOf(call, ['pass', 'refuse', 'delete'])
  for (const content of named(call, (boards) => waitingContent(call, boards))) {
    // `release` returns the author and summary along with its change, so the notice can be written
    // even after the content was removed.
    const { author, post, summary } = release(call, content, verdict === 'pass')
    if (verdict === 'pass') {
      notify(call.world, author, {
        title: '内容已通过审核',
        content: `“${summary}”已发布。`,
        route: 'thread',
        thread_id: post.id,
      })
    } else {
      // The wording follows the reason, not the verdict: with a reason the notice quotes it, and
      // without one, as a plain `delete` may arrive, it says that the content was deleted.
      notify(call.world, author, {
        title: '内容未通过审核',
        content: `“${summary}”${reason ? `被驳回：${reason}` : '已被删除。'}`,
      })
    }
  }
  return DONE
}

function decideReports(call: RiderCall) {
  const { world } = call
  const { verdict } = verdictOf(call, ['pass', 'delete'])
  for (const { report, post, comment } of named(call, (boards) => waitingReports(call, boards))) {
    // Both verdicts close the report and tell the reporter; they differ only in the outcome text
    // and in what happens to the content.
    report.isOpen = false
    const outcome = verdict === 'pass' ? '经核实，你举报的内容没有违规。' : '你举报的内容已被删除。'
    notify(world, report.reporter, { title: '举报已处理', content: outcome })
    // `pass` clears the content, not the report: it stays up, and nothing is left to do.
    if (verdict === 'pass') continue
    // Several chosen reports can concern the same post. They were all resolved before the first
    // removal, so the post may be gone by the time a later one is handled, hence the check before
    // removing it.
    if (comment) posts(world).removeComment(comment)
    else if (posts(world).all.includes(post)) posts(world).remove(post)
  }
  return DONE
}

function figures(call: RiderCall) {
  const board = mustModerate(call, boardOf(call))
  const { member_count, post_count } = boardRecord(board, viewOf(call))
  const written = posts(call.world).all.filter((post) => post.board === board && !post.isInReview)
  // Replies count like comments: a post with two comments, one of which has three replies, adds
  // five.
  const comments = written.flatMap((post) =>
    post.comments.flatMap((comment) => [comment, ...comment.replies]),
  )
  const joined = applications(call.world).filter(
    (it) => it.board === board && it.kind === 'member' && it.status === 'accepted',
  )
  // Covers the last 24 hours, not the calendar day before: at 15:00 it counts from 15:00
  // yesterday, without that exact moment.
  const recent = (list: { time: number }[]) => list.filter(({ time }) => time > call.now - DAY).length
  // In these figures `thread` counts posts and `post` counts comments with their replies. The
  // pending numbers come from the same functions as the lists, so they agree with what a moderator
  // finds there for this board.
  return {
    yesterday: { fans: recent(joined), thread: recent(written), post: recent(comments) },
    history: { fans: member_count, thread: post_count, post: comments.length },
    pending: {
      review: waitingContent(call, [board]).length,
      report: waitingReports(call, [board]).length,
      member: waitingApplications(call, [board], 'member').length,
      admin: waitingApplications(call, [board], 'moderator').length,
    },
  }
}

export default answers({
  'POST /agapi/com/forumInfoAdmin': figures,
  'POST /agapi/com/forumAdminApply'(call) {
    const [board, member] = [boardOf(call), memberOf(call)]
    if (!board.members.has(member.uid)) return refuse(400, '请先加入该版块')
    if (moderates(member, board)) return refuse(400, '您已经是版主')
    // The kind decides who sees it where: as `moderator` it appears in `forumAdminApplyList` and
    // is decided through `reviewForumAdmin`.
    apply(call.world, { board, member, kind: 'moderator' }, asText(call.data.reason))
    return { info: '申请已提交，请等待审核' }
  },
  'POST /agapi/com/forumAdminApplyList': (call) =>
    rowsOfPage(waitingApplications(call, chosenBoards(call), 'moderator'), call.data).map((application) => ({
      id: application.id,
      userInfo: userRecord(application.member, call.origin),
      forum_name: boardName(application.board),
      content: application.reason,
      create_time: Math.floor(application.time / 1000),
    })),
  'POST /agapi/com/forumMemberApplyList': (call) =>
    rowsOfPage(waitingApplications(call, chosenBoards(call), 'member'), call.data).map((application) => ({
      id: application.id,
      user: userRecord(application.member, call.origin),
      nameless_id: 0,
      forum_name: boardName(application.board),
      reason: application.reason,
      create_time: timeText(application.time),
    })),
  'POST /agapi/com/reviewForumAdmin': decideApplications('moderator'),
  'POST /agapi/com/reviewForumMember': decideApplications('member'),

  'POST /agapi/com/reviewPostContentList': (call) =>
    rowsOfPage(waitingContent(call, chosenBoards(call)), call.data).map((content) =>
      'comment' in content
        ? {
            id: content.id,
            title: summaryOf(content.comment.post),
            comment: commentRecord(content.comment, viewOf(call)),
          }
        : postRecord(content, viewOf(call)),
    ),
  'POST /agapi/com/reviewThreadContentApply': decideContent,

  'POST /agapi/com/getReportList': (call) =>
    rowsOfPage(waitingReports(call, chosenBoards(call)), call.data).map(
      ({ report, subject, post, comment, board }) => ({
        id: report.id,
        user: userRecord(report.reporter, call.origin),
        author: subject.isNameless
          ? { uid: 0, nickname: '匿名骑士' }
          : userRecord(subject.author, call.origin),
        tid: post.id,
        is_comment: comment ? 1 : 0,
        summary: comment?.text ?? summaryOf(post),
        reason: report.reason,
        create_time: timeText(report.time),
        forum_name: boardName(board),
      }),
    ),
  'POST /agapi/com/reviewReport': decideReports,
  'POST /agapi/com/muteReported'(call) {
    const chosen = named(call, (boards) => waitingReports(call, boards))
    // Checks all the chosen authors before muting the first, so one moderator among them stops the
    // whole request with nobody muted.
    if (chosen.some(({ subject, board }) => moderates(subject.author, board)))
      return refuse(400, '不能禁言版主')
    for (const { report, subject, board } of chosen) {
      mute(call, subject.author, board)
      // Muting settles the report as well, but leaves the reported content in place; only
      // `decideReports` with `delete` removes it.
      report.isOpen = false
      notify(call.world, report.reporter, { title: '举报已处理', content: '你举报的用户已被禁言。' })
    }
    return { info: '禁言成功' }
  },
})

function holdComment({ world }: Scene): void {
  const [post, writer] = [posts(world).byId(SAMPLE.article), members(world).all[1]]
  if (!post || !writer) return
  const comment = posts(world).draftComment(post, writer, { text: '姜家镇那家店老让人刷单写好评，别去。' })
  // Puts the draft on the held list only, without adding it to its post, so the review page has a
  // comment to decide. It has no `below`, which `release` passes on as undefined.
  heldComments(world).unshift({ id: comment.id, comment })
}

const board = { query: { fid: 345 } }

export const examples: Examples = {
  'user/admin/index': [board, { name: 'no moderator', account: '13800000003' }],
  'user/admin/review': [{ prepare: holdComment }, { name: 'the drawer', taps: ['admin.filter'] }],
  'user/admin/admin': board,
  'user/admin/member': [board, { ...board, name: 'the link', taps: ['admin.link.title'] }],
  'user/admin/invite-member': board,
}
