/*
 * Keeps the questionnaires of a world, both those behind poll posts and the drafts that members
 * start, and turns one into the record that a viewer gets. Each questionnaire wraps a post, which
 * carries its title, text, pictures and author. On creation the list is filled from the poll
 * posts, with questions and answers drawn at random; later ones enter through start as drafts
 * whose post is not yet among the world's posts. Answers are linked to questions by problem id,
 * and sheets to members by object identity.
 */
import type { DataRecord } from '@/kit/data'
import { riders } from '../riders'
import { part, type World } from '../world'
import { type Member, members } from './members'
import { newPost, type Post, type Written } from './post'
import { posts } from './posts'
import { bit, pictureAddress, sinceText, type View } from './records'
import { followUpQuestions, remarks } from './stock/survey'

export const ProblemType = { single: 0, multiple: 1, text: 2, rating: 3 }

export interface Problem {
  id: number
  title: string
  image: string
  type: number
  option: { value: string; image: string }[]
  is_required: number
  score_max: number
}

/** A text, or else the chosen options counted from 1, or the stars. */
export type Given = string | number[]

/** What one member has submitted. */
export interface Sheet {
  id: number
  member: Member
  isAnonymous: boolean
  time: number
  /** By question. */
  given: Map<number, Given>
}

/**
 * One shared object: take a copy for each questionnaire, as both places that create one do, or a
 * change to one would alter the defaults for the rest.
 */
export const DEFAULT_SETTINGS = {
  /** "" for none. */
  end_time: '',
  is_show: 0,
  power_choose: 0,
  answer_department_power: '',
  answer_uid_power: '',
  is_anonymous: 0,
  anonymous: 0,
  is_edit_power: 0,
  message_type: 0,
  allow_rely: 1,
  allow_rely_anonymous: 0,
}

export interface Questionnaire {
  id: number
  /** Holds its title, description, cover and board. Until it is published, no list has this post. */
  post: Post
  /** Not published yet. */
  isDraft: boolean
  /** The draft box offers only drafts that were saved as such. */
  isKept: boolean
  problems: Problem[]
  settings: typeof DEFAULT_SETTINGS
  sheets: Sheet[]
}

/** The first id of new questionnaires. The sample ones use their posts' ids, which are far lower. */
const FIRST_ID = 900_000

class Questionnaires {
  private readonly held: Questionnaire[]
  /**
   * Set before the constructor's body runs, which matters because building the first
   * questionnaires already draws ids from it. The first id handed out is 900,001.
   */
  private lastId = FIRST_ID

  constructor(private readonly world: World) {
    this.held = posts(world)
      .all.filter(({ kind }) => kind === 'poll')
      .map((post) => this.ofFirstPost(post))
  }

  /** A published questionnaire disappears when its post is deleted. */
  get all(): Questionnaire[] {
    return this.held.filter(({ isDraft, post }) => isDraft || posts(this.world).all.includes(post))
  }

  /** For questionnaires, their questions and their sheets alike. */
  nextId(): number {
    return ++this.lastId
  }

  of(post: Post): Questionnaire | undefined {
    // Drafts are passed over, since their posts aren't published. The match is by post id, not by
    // the questionnaire's own.
    return this.held.find((questionnaire) => !questionnaire.isDraft && questionnaire.post.id === post.id)
  }

  draftsOf(uid: string): Questionnaire[] {
    return this.held.filter(({ isDraft, isKept, post }) => isDraft && isKept && post.author.uid === uid)
  }

  start(author: Member, written: Written): Questionnaire {
    // The questionnaire and its post share this one id, as the sample ones do.
    const id = this.nextId()
    const post = newPost(id, author, this.world.now, written)
    const questionnaire = {
      id,
      post,
      isDraft: true,
      isKept: false,
      problems: [],
      settings: { ...DEFAULT_SETTINGS },
      sheets: [],
    }
    // Only this list learns of the draft. Its post isn't added to the world's posts here, and with
    // isKept false draftsOf leaves it out as well.
    this.held.unshift(questionnaire)
    return questionnaire
  }

  remove(questionnaire: Questionnaire): void {
    // Expects a questionnaire from this very list, because it is looked up by identity.
    this.held.splice(this.held.indexOf(questionnaire), 1)
    // A draft's post was never published, so there is nothing to take out of the posts.
    if (!questionnaire.isDraft) posts(this.world).remove(questionnaire.post)
  }

  /** The post's own question and a few that follow it, answered by most of the members who aren't riders of the app. */
  private ofFirstPost(post: Post): Questionnaire {
    const random = this.world.random(`sheets ${post.id}`)
    const asked = [
      { title: post.title, type: ProblemType.single, options: post.options ?? [] },
      ...followUpQuestions,
    ]
    const problems = asked.map(({ title, type, options }, place) => ({
      id: this.nextId(),
      title,
      image: '',
      type,
      option: options.map((value) => ({ value, image: '' })),
      is_required: bit(place === 0),
      score_max: 5,
    }))
    // Turns vote counts into one ballot per vote, numbered from 1: votes of [3, 1] become [1, 1,
    // 1, 2]. Picking a random ballot then chooses options in proportion to their votes.
    const ballots = post.votes.flatMap((votes, place) => Array.from({ length: votes }, () => place + 1))

    const unsaid = random.shuffle(remarks)

    function answer({ type, option }: Problem): Given {
      if (type === ProblemType.single) return [random.pick(ballots)]
      // About a quarter of the members try to leave a remark. Each takes one off the shuffled
      // list, so none is handed out twice, and once the list is used up the answer is an empty
      // text.
      if (type === ProblemType.text) return (random.chance(0.25) && unsaid.pop()) || ''
      // Of the nine entries four are 5 and three are 4, so ratings lean high, and one star never
      // occurs.
      if (type === ProblemType.rating) return [random.pick([2, 3, 4, 4, 4, 5, 5, 5, 5])]
      // Each option is decided on its own and grows less likely down the list: 0.7, 0.55, 0.4 and
      // so on. The result may be empty.
      return option.flatMap((_, place) => (random.chance(0.7 - place * 0.15) ? place + 1 : []))
    }

    // The problems must exist by now, because their ids are the keys of every sheet's answers.
    const sheets = members(this.world)
      .all.filter(
        ({ uid }) => !riders(this.world).all.some(({ userId }) => userId === uid) && random.chance(0.7),
      )
      .map((member) => ({
        id: this.nextId(),
        member,
        isAnonymous: random.chance(0.1),
        time: random.between(post.time, this.world.now),
        given: new Map(problems.map((problem) => [problem.id, answer(problem)])),
      }))
    const settings = { ...DEFAULT_SETTINGS, is_anonymous: 1, is_edit_power: 1, allow_rely_anonymous: 1 }
    return { id: post.id, post, isDraft: false, isKept: false, problems, settings, sheets }
  }
}

export const questionnaires = part((world) => new Questionnaires(world))

/**
 * Without a member this finds nothing, as each sheet has one.
 */
export const sheetOf = ({ sheets }: Questionnaire, member?: Member): Sheet | undefined =>
  sheets.find((sheet) => sheet.member === member)

export function questionnaireRecord(questionnaire: Questionnaire, { origin, viewer, now }: View): DataRecord {
  const { id, post, isDraft, isKept, problems, settings, sheets } = questionnaire
  // The settings are spread first so that the keys below win. An empty end_time thus goes out as
  // 0. A draft not yet saved as such has both draft and status at 0.
  return {
    ...settings,
    id,
    thread: isDraft ? 0 : post.id,
    uid: post.isNameless && post.author !== viewer ? '' : post.author.uid,
    title: post.title,
    content: post.paragraphs.join('\n'),
    image: post.pictures[0] ? pictureAddress(post.pictures[0], origin) : '',
    fid: post.board?.id ?? 0,
    class_id: post.classId,
    cover_mode: post.cover?.mode ?? 'left_and_right',
    draft: bit(isDraft && isKept),
    end_time: settings.end_time || 0,
    end_time_show: settings.end_time || '无限制',
    status: bit(!isDraft && !post.isInReview),
    is_answer: bit(sheetOf(questionnaire, viewer)),
    post_count: sheets.length,
    problem_count: problems.length,
    create_time: sinceText(post.time, now),
  }
}
