/*
 * Lets a member write a questionnaire in steps: `addQuestionnaire` stores its title and
 * introduction, the problem routes build its list of questions, and `setQuestionnaire` applies the
 * settings and publishes it the first time. Until then it is a draft that its author alone can
 * open. Later changes go through `managed` or `managedProblem`, which find the target and check
 * the right to manage it. Questions can no longer be added, edited or deleted once somebody has
 * submitted a sheet.
 */
import dayjs from 'dayjs'
import { asNumber, asRecords, asText, type DataRecord } from '@/kit/data'
import { flag } from '@/kit/fields'
import type { Example, Examples, Scene } from '../examples'
import { answers, type Call, open, refuse, type RiderCall } from '../frame'
import { audit } from '../world/community/audit'
import { boards } from '../world/community/boards'
import { notify } from '../world/community/notices'
import { mustNotBeMuted } from '../world/community/measures'
import { members } from '../world/community/members'
import type { Written } from '../world/community/post'
import { posts } from '../world/community/posts'
import {
  type Problem,
  ProblemType,
  type Questionnaire,
  questionnaireRecord,
  questionnaires,
} from '../world/community/questionnaires'
import { bit, viewOf } from '../world/community/records'
import { mayManage, mayVisit, mustRead } from '../world/community/rights'
import { pushToRobots } from '../world/community/robots'
import { SAMPLE } from '../world/community/samplePosts'

// Writing a questionnaire. Answering it is in `answerSheets`.

export function readableQuestionnaire(call: Call, field = 'id'): Questionnaire {
  // `field` names the request field that holds the id, as some routes send it under another name.
  // A draft is reported as missing to everybody but its author, which does not give away that it
  // exists. `mustRead` then applies the reading rules of the post.
  const { viewer } = viewOf(call)
  const found = questionnaires(call.world).all.find(({ id }) => id === Number(call.data[field]))
  if (!found || (found.isDraft && found.post.author !== viewer)) return refuse(400, '问卷不存在')
  mustRead(viewer, found.post)
  return found
}

function managed(call: Call, field = 'id'): Questionnaire {
  // The reading rules come first, so a questionnaire the viewer cannot open is refused for that
  // reason before the right to manage is considered.
  const found = readableQuestionnaire(call, field)
  return mayManage(viewOf(call).viewer, found.post) ? found : refuse(400, '没有权限')
}

/** Submitted answers refer to the questions as they were. */
const unanswered = (questionnaire: Questionnaire): Questionnaire =>
  questionnaire.sheets.length ? refuse(400, '已有人提交，题目不能修改') : questionnaire

/**
 * The request carries only the problem's id, so all questionnaires are searched for it. When none
 * matches, `findIndex` gives -1 and `problems[-1]` is undefined, which moves the loop on. A
 * problem the viewer may not manage ends in the same refusal as a missing one.
 */
function managedProblem(call: RiderCall) {
  for (const questionnaire of questionnaires(call.world).all) {
    const place = questionnaire.problems.findIndex(({ id }) => id === Number(call.data.id))
    const problem = questionnaire.problems[place]
    if (problem && mayManage(viewOf(call).viewer, questionnaire.post))
      return { questionnaire, place, problem }
  }
  return refuse(400, '题目不存在')
}

/**
 * Leaves the id out, so the caller can either keep that of an existing problem or assign a new
 * one.
 */
function problemOf(data: DataRecord): Omit<Problem, 'id'> {
  const type = asNumber(data.type)
  const hasOptions = type === ProblemType.single || type === ProblemType.multiple
  // Options sent along with a type that has none are dropped, for instance when a choice question
  // was turned into another type.
  const option = asRecords(hasOptions ? data.option : []).map(({ value, image }) => ({
    value: asText(value),
    image: asText(image),
  }))
  if (hasOptions && option.length < 2) return refuse(400, '至少需要两个选项')
  // Titles and option texts are audited together, since both are shown to those who answer.
  audit({ title: data.title, content: option.map(({ value }) => value).join(' ') })
  // A `score_max` that is missing or 0 becomes 5.
  return {
    title: asText(data.title) || refuse(400, '请输入标题'),
    image: asText(data.image),
    type,
    option,
    is_required: bit(flag(data.is_required)),
    score_max: asNumber(data.score_max) || 5,
  }
}

function settingsOf({ data, now }: Call, { settings }: Questionnaire): Questionnaire['settings'] {
  const end_time = asText(data.end_time)
  // An end time that has not changed is accepted even when it is past, so the other settings of a
  // closed questionnaire can still be saved. A new one must lie after `now`; text that is no date
  // fails the comparison and is refused as well. Empty text skips the check.
  if (end_time && end_time !== settings.end_time && !dayjs(end_time).isAfter(now)) {
    return refuse(400, '截止时间不能早于当前时间')
  }
  const switchOf = (name: string) => bit(flag(data[name]))
  // Built wholly from the request, with nothing carried over from the old settings, so the client
  // has to send all of them each time.
  return {
    end_time,
    power_choose: asNumber(data.power_choose),
    answer_department_power: asText(data.answer_department_power),
    answer_uid_power: asText(data.answer_uid_power),
    is_show: switchOf('is_show'),
    is_anonymous: switchOf('is_anonymous'),
    anonymous: switchOf('anonymous'),
    is_edit_power: switchOf('is_edit_power'),
    message_type: switchOf('message_type'),
    allow_rely: switchOf('allow_rely'),
    allow_rely_anonymous: switchOf('allow_rely_anonymous'),
  }
}

export default answers({
  'POST /agapi/question/addQuestionnaire'(call) {
    const { data, world, rider } = call
    const member = members(world).of(rider)
    // An `fid` that matches no board leaves the questionnaire without one, and the visiting check
    // is skipped.
    const board = boards(world).find(({ id }) => id === Number(data.fid))
    if (board && !mayVisit(member, board)) return refuse(400, '没有权限')
    audit(data)
    // Each line of the introduction becomes a paragraph, so `a\nb` gives two.
    const written: Written = {
      kind: 'poll',
      title: asText(data.title) || refuse(400, '请输入标题'),
      paragraphs: asText(data.content).split('\n'),
      pictures: data.image ? [asText(data.image)] : [],
      cover: { path: asText(data.image), mode: asText(data.cover_mode) },
      board,
      classId: asNumber(data.class_id),
    }
    const questionnaire = asNumber(data.id) ? managed(call) : questionnaires(world).start(member, written)
    // Needed for an edit, where `start` is not called and the post still has its old content.
    Object.assign(questionnaire.post, written)
    // `isKept` decides which message is returned here. It does not publish anything: `isDraft` is
    // cleared by `setQuestionnaire`.
    questionnaire.isKept = flag(data.draft)
    return { id: questionnaire.id, info: questionnaire.isKept ? '保存草稿成功' : '保存成功' }
  },
  'POST /agapi/question/setQuestionnaire'(call) {
    const { world, rider } = call
    const questionnaire = managed(call)
    // `isDraft` is copied out before the questionnaire is changed. The checks after publishing
    // rely on this old value to tell a first publication from a later change of settings.
    const { post, isDraft } = questionnaire
    if (!questionnaire.problems.length) return refuse(400, '请先添加题目')
    mustNotBeMuted(world, members(world).of(rider), post.board)
    // Worked out before the first assignment, so a refused end time leaves post and questionnaire
    // untouched.
    const settings = settingsOf(call, questionnaire)
    Object.assign(post, {
      isNameless: flag(settings.anonymous),
      takesComments: flag(settings.allow_rely),
      takesNamelessComments: flag(settings.allow_rely_anonymous),
    })
    // The first time, the draft's post is published and replaced by the stored one. Afterwards the
    // existing post is kept, so saving settings does not publish it twice.
    Object.assign(questionnaire, {
      settings,
      isDraft: false,
      post: isDraft ? posts(world).publish(post.author, post) : post,
    })
    // From here on the post is read from the questionnaire, because `post` still names the one
    // from before publishing.
    if (isDraft) pushToRobots(world, questionnaire.post)
    // Followers are invited at the first publication only, and only if the author switched it on,
    // so changing settings later does not notify them again.
    if (isDraft && settings.message_type) {
      for (const fan of members(world).fansOf(post.author))
        notify(world, fan, {
          title: '邀请你填写问卷',
          content: questionnaire.post.title,
          route: 'thread',
          thread_id: questionnaire.post.id,
        })
    }
    return { info: '发布成功' }
  },
  'POST /agapi/question/getQuestionnaireList': (call) =>
    questionnaires(call.world)
      .all.filter(
        ({ post, isDraft }) => post.author.uid === call.rider.userId && isDraft === flag(call.data.is_draft),
      )
      .map((questionnaire) => questionnaireRecord(questionnaire, viewOf(call))),
  'POST /agapi/question/getQuestionnaireDetail': open((call) =>
    questionnaireRecord(readableQuestionnaire(call), viewOf(call)),
  ),
  'POST /agapi/question/deleteQuestionnaire'(call) {
    questionnaires(call.world).remove(managed(call))
    return { info: '删除成功' }
  },
  'POST /agapi/question/addProblem'(call) {
    // `q_id` is the questionnaire here, while `id` is the problem to edit and is absent for a new
    // one.
    const { problems } = unanswered(managed(call, 'q_id'))
    const known = call.data.id
      ? (problems.find(({ id }) => id === Number(call.data.id)) ?? refuse(400, '题目不存在'))
      : undefined
    // An edited problem keeps its id and its place. `problemOf` runs before the list is touched,
    // so invalid input changes nothing.
    if (known) Object.assign(known, problemOf(call.data))
    else problems.push({ ...problemOf(call.data), id: questionnaires(call.world).nextId() })
    return { info: '保存成功' }
  },
  'POST /agapi/question/getProblemDetail'(call) {
    const { questionnaire, problem } = managedProblem(call)
    return { ...problem, q_id: questionnaire.id }
  },
  'POST /agapi/question/deleteProblem'(call) {
    const { questionnaire, place } = managedProblem(call)
    unanswered(questionnaire).problems.splice(place, 1)
    return { info: '删除成功' }
  },
  'POST /agapi/question/moveProblem'(call) {
    const { questionnaire, place, problem } = managedProblem(call)
    const { problems } = questionnaire
    // Anything but `pre` moves the problem down. Past either end there is no neighbour, so the
    // lookup gives undefined and the move is refused.
    const target = place + (call.data.type === 'pre' ? -1 : 1)
    if (!problems[target]) return refuse(400, '不能再移动了')
    // Removing and inserting swaps two neighbours. With a, b, c and b moving up, `place` is 1 and
    // `target` 0: the list becomes a, c and then b, a, c. Moving down, `target` 2 gives a, c, b.
    problems.splice(place, 1)
    problems.splice(target, 0, problem)
    return { info: '移动成功' }
  },
})

/** Makes the rider the creator of the sample questionnaire, and one of those who answered it. */
export function takeOverSample({ world, rider }: Scene): void {
  const sample = questionnaires(world).all.find(({ id }) => id === SAMPLE.questionnaire)
  const [sheet] = sample?.sheets ?? []
  // Does nothing if the sample is gone or has no sheet, so the scene can be prepared in any world.
  if (!sample || !sheet) return
  sample.post.author = sheet.member = members(world).of(rider)
}

/**
 * The pages need the rider to manage the sample, hence `takeOverSample` runs first. The given
 * query is added to the sample's id.
 */
const stepOf = (query: Record<string, string> = {}): Example => ({
  prepare: takeOverSample,
  query: { qid: SAMPLE.questionnaire, ...query },
})

export const examples: Examples = {
  'user/publish/questionnaire/questionnaire': [{}, { name: 'edited', ...stepOf({ edit: 'true' }) }],
  'user/publish/questionnaire/questionnaire-content': stepOf(),
  'user/publish/questionnaire/questionnaire-type': stepOf({ type: '选择题' }),
  'user/publish/questionnaire/questionnaire-set': {
    ...stepOf({ edit: 'true' }),
    taps: ['editor.settings.title'],
  },
  'packageB/publish/questionnaire/questionnaire-content': stepOf(),
  'packageB/publish/questionnaire/questionnaire-type': stepOf({ type: '打分题' }),
  'packageB/publish/questionnaire/questionnaire-set': stepOf(),
}
