import { asList, asNumber, asRecords, asText, parseJson } from '@/kit/data'
import { answers, type Call, open, refuse, type RiderCall } from '../frame'
import { rowsOfPage } from '../paging'
import { audit } from '../world/community/audit'
import { boards } from '../world/community/boards'
import { members, userRecord } from '../world/community/members'
import type { Post } from '../world/community/post'
import { questionnaireRecord } from '../world/community/postRecords'
import { posts } from '../world/community/posts'
import { viewOf } from '../world/community/records'
import { part } from '../world/world'

interface Problem {
  id: number
  q_id: number
  title: string
  image: string
  type: number
  option: { value: string; image: string }[]
  is_required: number
  score_max: number
}

/** The questions of questionnaires that members published. A demo questionnaire has one, held by its post. */
const written = part(() => new Map<number, Problem[]>())

function sheetOf({ world, data }: Call, field = 'id'): Post {
  const post = posts(world).byId(data[field])
  return post?.kind === 'poll' ? post : refuse(400, '问卷不存在')
}

function problemsOf(call: Call, post: Post): Problem[] {
  const own = written(call.world).get(post.id)
  if (own) return own
  const option = (post.options ?? []).map((value) => ({ value, image: '' }))
  return [
    {
      id: post.id * 10,
      q_id: post.id,
      title: post.title,
      image: '',
      type: 0,
      option,
      is_required: 1,
      score_max: 0,
    },
  ]
}

function problemOf(call: Call): { list: Problem[]; place: number; problem: Problem } {
  for (const post of posts(call.world).all.filter(({ kind }) => kind === 'poll')) {
    const list = problemsOf(call, post)
    const place = list.findIndex(({ id }) => id === Number(call.data.id))
    const problem = list[place]
    if (problem) return { list, place, problem }
  }
  return refuse(400, '题目不存在')
}

/** What a member has answered, by question. */
function sheetAnswers(post: Post, uid: string): Map<string, string> {
  const sent = asRecords(parseJson(post.voters.get(uid) ?? '[]'))
  return new Map(sent.map(({ pid, answer }) => [asText(pid), asText(asList(answer)[0] ?? answer)]))
}

const voterRow = (call: Call) => (uid: string) => {
  const member = members(call.world).byId(uid)
  return member && { ...userRecord(member, call.origin), answer_id: uid }
}

export default answers({
  'POST /agapi/question/addQuestionnaire'(call) {
    const { data, world, rider } = call
    audit(data)
    const text = {
      kind: 'poll' as const,
      title: asText(data.title) || refuse(400, '请输入问卷标题'),
      paragraphs: [asText(data.content)],
      pictures: data.image ? [asText(data.image)] : [],
      board: boards(world).find(({ id }) => id === Number(data.fid)),
    }
    const known = asNumber(data.id) ? sheetOf(call) : undefined
    const post = known ? Object.assign(known, text) : posts(world).publish(members(world).of(rider), text)
    if (!known) written(world).set(post.id, [])
    return { id: post.id, info: '保存成功' }
  },
  'POST /agapi/question/setQuestionnaire': (call) => ({ info: sheetOf(call) && '发布成功' }),
  'POST /agapi/question/getQuestionnaireList': (call) =>
    posts(call.world)
      .all.filter(({ kind, author }) => kind === 'poll' && author.uid === call.rider.userId)
      .map((post) => questionnaireRecord(post, viewOf(call))),
  'POST /agapi/question/getQuestionnaireDetail': open((call) =>
    questionnaireRecord(sheetOf(call), viewOf(call)),
  ),
  'POST /agapi/question/deleteQuestionnaire'(call) {
    const post = sheetOf(call)
    if (post.author !== viewOf(call).viewer) return refuse(400, '没有权限')
    posts(call.world).remove(post)
    return '删除成功'
  },
  'POST /agapi/question/addProblem'(call) {
    const { data } = call
    const option = asRecords(typeof data.option === 'string' ? parseJson(data.option) : data.option)
    const problem = {
      q_id: asNumber(data.q_id),
      title: asText(data.title),
      image: asText(data.image),
      type: asNumber(data.type),
      option: option.map(({ value, image }) => ({ value: asText(value), image: asText(image) })),
      is_required: asNumber(data.is_required),
      score_max: asNumber(data.score_max, 5),
    }
    if (data.id) Object.assign(problemOf(call).problem, problem)
    else {
      const post = sheetOf(call, 'q_id')
      const list = problemsOf(call, post)
      const id = Math.max(post.id * 10, ...list.map((other) => other.id)) + 1
      written(call.world).set(post.id, [...list, { id, ...problem }])
    }
    return { info: '保存成功' }
  },
  'POST /agapi/question/getProblemList': open((call) => {
    const post = sheetOf(call)
    const uid = asText(call.data.answer_id) || call.rider?.userId || ''
    const given = sheetAnswers(post, uid)
    const data = problemsOf(call, post).map((problem) => ({
      ...problem,
      check_value: given.get(String(problem.id)) ?? '',
    }))
    return { data, answer_time: '', user: voterRow(call)(uid) ?? [] }
  }),
  'POST /agapi/question/getProblemDetail': (call) => problemOf(call).problem,
  'POST /agapi/question/deleteProblem'(call) {
    const { list, place } = problemOf(call)
    list.splice(place, 1)
    return { info: '删除成功' }
  },
  'POST /agapi/question/moveProblem'(call) {
    const { list, place, problem } = problemOf(call)
    const target = place + (call.data.type === 'pre' ? -1 : 1)
    if (!list[target]) return refuse(400, '不能再移动了')
    list.splice(place, 1)
    list.splice(target, 0, problem)
    return { info: '移动成功' }
  },
  'POST /agapi/question/answerProblem'(call: RiderCall) {
    const post = sheetOf(call, 'q_id')
    const { userId } = call.rider
    if (post.voters.has(userId) && !asNumber(call.data.is_edit)) return refuse(400, '您已提交过')
    const { answer } = call.data
    post.voters.set(userId, typeof answer === 'string' ? answer : JSON.stringify(answer))
    const [choice] = sheetAnswers(post, userId).values()
    const place = Number(choice) - 1
    if (post.votes[place] !== undefined) post.votes[place]++
    return { info: '提交成功' }
  },
  'POST /agapi/question/deleteAnswerQuestion'(call) {
    sheetOf(call, 'q_id').voters.delete(call.rider.userId)
    return { info: '删除成功' }
  },
  'POST /agapi/question/getCensus': open((call) => {
    const post = sheetOf(call)
    const num = post.votes.reduce((sum, votes) => sum + votes, 0)
    return problemsOf(call, post).map((problem) => ({
      ...problem,
      num,
      option: problem.option.map((option, place) => ({ ...option, num: post.votes[place] ?? 0 })),
      content: [],
      score: 0,
    }))
  }),
  'POST /agapi/question/getQuestionnaireCensus': () => ({ depart: [{ id: 1, name: '全部成员', num: 40 }] }),
  'POST /agapi/question/getAnswerList'(call) {
    const { voters } = sheetOf(call, 'q_id')
    const all = members(call.world).all.map(({ uid }) => uid)
    const found = all.filter((uid) => voters.has(uid) === (asNumber(call.data.type) === 0))
    return { data: rowsOfPage(found, call.data).map(voterRow(call)), count: found.length }
  },
  'POST /agapi/question/getDepartUid': (call) =>
    rowsOfPage(members(call.world).all, call.data).map(({ uid }) => voterRow(call)(uid)),
  'POST /agapi/question/sendRemind': () => '已提醒未提交的成员',
})
