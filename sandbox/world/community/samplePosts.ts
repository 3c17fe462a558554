/*
 * Builds the fixed set of sample posts with which each kind and state can be shown. Each sample is
 * written with names for its author, board, topic and mentions, and publish looks these up in the
 * world and fills the rest with random figures. The ids come from SAMPLE, under the same keys as
 * the samples, so that examples can refer to a post by a stable number. One post is afterwards
 * filled with a large crowd of comments and one long row of replies.
 */
import { DAY, HOUR, MINUTE } from '../time'
import type { World } from '../world'
import { boards } from './boards'
import { members } from './members'
import { Audience, Marks, newComment, newPost, type Post, type Price, type Written } from './post'
import { comments, replies } from './stock/comments'
import { ask, type Draft, film, poll, report, say, write } from './stock/kinds'
import { topics } from './topics'

/** The ids of posts that each show one kind or state, for examples and journeys. `deleted` names none. */
export const SAMPLE = {
  article: 7001,
  short: 7002,
  news: 7003,
  video: 7004,
  questionnaire: 7005,
  question: 7006,
  anonymous: 7007,
  /** With a voice clip and mentions. */
  voice: 7008,
  attachments: 7009,
  paidInMoney: 7010,
  paidInPoints: 7011,
  paidInTokens: 7012,
  /** Has 500 comments; the newest has 11 replies. */
  crowded: 7013,
  /** The first rider's. */
  own: 7014,
  ownInReview: 7015,
  /** Another member's, in the board that the first rider moderates. */
  inReview: 7016,
  private: 7017,
  inRestrictedBoard: 7018,
  inPaidBoard: 7019,
  /** Questions: the first rider's, and one whose answers cost points. */
  ownQuestion: 7020,
  paidAnswers: 7021,
  deleted: 7999,
}

/**
 * Has to equal a member's nickname exactly. An unknown name isn't reported: publish would give the
 * post a random author.
 */
const FIRST_RIDER = '山野的风'
const CROWD = 500
const LONG_FLOOR = 11

/**
 * Board and mentions are left out of the inherited fields because here they are plain names, which
 * publish exchanges for the objects.
 */
interface Sample extends Partial<Omit<Written, 'board' | 'mentions'>> {
  draft: Draft
  by: string
  board: string
  hoursAgo: number
  mentions?: string[]
}

/**
 * By default nothing is covered and everything is free, so each sample names only the parts that
 * cost something.
 */
const price = (type: Price['type'], amount: number, parts: Partial<Price>): Price => ({
  type,
  amount,
  coversText: false,
  coversFiles: false,
  coversPictures: false,
  freePercent: 100,
  ...parts,
})

/**
 * Used by two posts; the second overrides id and name in a copy, which keeps the file ids 1 to 4
 * distinct.
 */
const roadBook = { id: 1, name: '皖南川藏线路书.pdf', size: '412KB', path: '/sandbox/files/manual.pdf' }

/**
 * The type demands exactly one sample for each key of SAMPLE except deleted, so a new id without a
 * sample fails the type check.
 */
const samples: Record<Exclude<keyof typeof SAMPLE, 'deleted'>, Sample> = {
  article: {
    draft: write(
      '环千岛湖一百四十公里：顺时针还是逆时针？',
      '两个方向我各骑了一遍，结论是顺时针：湖一直在右手边，想停就停，不用横穿马路。\n上午先走千汾线，车少，弯缓，姜家镇有全程唯一靠谱的加油站。\n下午的淳杨线隧道多，进洞前记得摘墨镜。四点以后逆光，别赶路。',
      'lake bridge tunnel dusk',
      { topic: '周末去哪儿', place: '杭州市淳安县' },
    ),
    by: '小满在路上',
    board: '骑行',
    hoursAgo: 3,
  },
  short: {
    draft: say(
      '十天，三千二百公里，一天挑一张。\n最想念的是第六天垭口上那碗泡面。',
      'dawn ridge snow grassland desert lake forest camp dusk night',
      { topic: '远方的路' },
    ),
    by: '一路向西的阿泽',
    board: '摩旅',
    hoursAgo: 5,
    goods: [1012, 1007],
    columns: [1004],
  },
  news: {
    draft: report(
      '冬季免费检测本周开始',
      '电瓶、胎压、刹车和灯光四项，全国门店均可预约，大约二十分钟。',
      'garage',
    ),
    by: '岚峰官方',
    board: '保养课堂',
    hoursAgo: 8,
  },
  video: {
    draft: film('收工以后的十二个弯，一镜到底。', 'ridge'),
    by: '晚风练习生',
    board: '骑行',
    hoursAgo: 11,
  },
  questionnaire: {
    draft: poll('元旦的第一骑，去哪儿？', '票多的那条，元旦前出路书。', [
      '云顶山',
      '千岛湖',
      '海边',
      '在家擦车',
    ]),
    by: '山野骑士',
    board: '组队约骑',
    hoursAgo: 14,
    votes: [46, 31, 28, 9],
  },
  question: {
    draft: ask('冷车起步前要不要原地热车？', '有人说三分钟，有人说点着就走。电喷车到底该听谁的？', {
      award: 50,
    }),
    by: '三挡起步',
    board: '用车问答',
    hoursAgo: 17,
  },
  anonymous: {
    draft: say('骑了五年，今天在公司门口忘了收边撑，当着全组的面慢慢倒下。车没事，我想换个城市生活。'),
    by: '不二橙',
    board: '闲聊',
    hoursAgo: 20,
    isNameless: true,
  },
  voice: {
    draft: say('调完气门的怠速，录了一段。两位师傅帮我听听，还有没有杂音？', 'garage', {
      place: '杭州市拱墅区',
    }),
    by: '鹿小野',
    board: '保养课堂',
    hoursAgo: 23,
    voice: { path: '/sandbox/sounds/idle.wav', seconds: 8 },
    mentions: ['老周修车铺', '扳手先生'],
  },
  attachments: {
    draft: write(
      '皖南两日路书，拿走不谢',
      '加油点、吃饭的地方和容易走错的三个路口都标好了。\n另附最窄一段的实拍，心里先有个数。',
    ),
    by: '老船长',
    board: '路线攻略',
    hoursAgo: 27,
    files: [
      roadBook,
      { id: 2, name: '六道湾实拍.webm', size: '268KB', path: '/sandbox/videos/ride-1.webm' },
      { id: 3, name: '出发前的怠速.mp3', size: '125KB', path: '/sandbox/sounds/idle.wav' },
    ],
  },
  paidInMoney: {
    draft: write(
      '进藏二十一天，我的全部账单和住宿清单',
      '一共花了九千四百元，其中油费不到两成。真正的大头是住宿，而这恰恰最能省。\n雅江到理塘之间别住镇上，往前十二公里有一家带院子的客栈，车能推进屋。\n然乌湖边的三家我都问过价，最里面那家最便宜，热水也最稳。',
      'snow',
    ),
    by: '一路向西的阿泽',
    board: '摩旅',
    hoursAgo: 31,
    price: price(0, 6, { coversText: true, freePercent: 30 }),
  },
  paidInPoints: {
    draft: say('今年最满意的三张，原图放在这里，可以拿去做壁纸。', 'coast dawn night'),
    by: '阿橘不加班',
    board: '摄影',
    hoursAgo: 36,
    price: price(1, 20, { coversPictures: true }),
  },
  paidInTokens: {
    draft: write(
      '浙西天路全套路书',
      '七条支线，每条都骑过两遍以上。\n路况更新到这个月，塌方绕行也画进去了。',
    ),
    by: '山野骑士',
    board: '路线攻略',
    hoursAgo: 42,
    files: [{ ...roadBook, id: 4, name: '浙西天路路书.pdf' }],
    price: price(2, 10, { coversText: true, coversFiles: true, freePercent: 0 }),
  },
  crowded: {
    draft: write(
      '年底了，说说你今年骑过最好的一段路',
      '不用长，一句话也行。\n我们会挑十段，做成明年的台历。',
      'dusk',
    ),
    by: '岚峰官方',
    board: '闲聊',
    hoursAgo: 96,
  },
  own: {
    draft: say('换了新胎，绕湖磨了四十公里。弯里踏实多了。', 'lake forest'),
    by: FIRST_RIDER,
    board: '改装',
    hoursAgo: 50,
  },
  ownInReview: {
    draft: write('出一副原厂后视镜', '换下来一直放在盒子里，没有划痕。同城自取。'),
    by: FIRST_RIDER,
    board: '二手交易',
    hoursAgo: 55,
    isInReview: true,
  },
  inReview: {
    draft: say('周六夜骑，有一起的吗？不飙车，只吃宵夜。', 'night'),
    by: '大勺子阿坤',
    board: '骑行',
    hoursAgo: 2,
    isInReview: true,
  },
  private: {
    draft: say('备忘：下次保养一万二，顺便换刹车油。'),
    by: '南山南',
    board: '闲聊',
    hoursAgo: 60,
    audience: Audience.author,
  },
  inRestrictedBoard: {
    draft: write(
      '带队手势统一版',
      '减速、靠边、路面有坑，这三个先统一。\n收队的人不要超过任何一台车。',
      'noon',
    ),
    by: '山野骑士',
    board: '领队之家',
    hoursAgo: 66,
  },
  ownQuestion: {
    draft: ask('两千公里就要紧一次链条，正常吗？', '原厂链条，每周上油。是我调得太紧，还是它该换了？', {
      award: 20,
    }),
    by: FIRST_RIDER,
    board: '用车问答',
    hoursAgo: 78,
  },
  paidAnswers: {
    draft: ask(
      '低速时车头左右摆，查了三家店都没找到原因',
      '胎压、动平衡都正常，四十以上就没事。还能是哪里？',
      { award: 100 },
    ),
    by: '南山南',
    board: '用车问答',
    hoursAgo: 84,
    look: { currency: 'score', amount: 10 },
  },
  inPaidBoard: {
    draft: write('三号弯的刹车点，逐帧讲', '多数人刹得太早，又松得太快。\n看一百米牌，不要看前车。', 'ridge'),
    by: '扳手先生',
    board: '赛道学堂',
    marks: { essence: true },
    hoursAgo: 72,
  },
}

export function samplePosts(world: World): Post[] {
  // Widened to string keys because Object.entries returns plain strings. The fallback to 0 below
  // never applies, since the sample keys are all in SAMPLE.
  const ids: Record<string, number> = SAMPLE
  const all = Object.entries(samples).map(([name, sample]) => publish(world, ids[name] ?? 0, sample))
  for (const post of all) if (post.id === SAMPLE.crowded) crowd(world, post)
  return all
}

function publish(
  world: World,
  id: number,
  { draft, by, board, hoursAgo, mentions = [], ...state }: Sample,
): Post {
  // The stream is named after the id, so each post draws its figures from its own.
  const random = world.random(`sample ${id}`)
  const everybody = members(world).all
  const author = everybody.find(({ nickname }) => nickname === by) ?? random.pick(everybody)
  // Scenes and topic are picked out apart from the rest, as they must be converted before they fit
  // a post.
  const { kind, title, paragraphs, scenes, place, award, options, topic } = draft
  // The sample's own state is spread last and so overrides the random figures above it. Pictures
  // are numbered from ten times the id: the first two scenes of 7001 end in 70010 and 70011. That
  // leaves room for ten per post, which 7002 uses up; an eleventh would run into the numbers of
  // 7003. Tips go only to articles that are not in review, from the last few members. A post in
  // review has one view and no likes.
  return newPost(id, author, world.now - hoursAgo * HOUR, {
    ...{ kind, title, paragraphs, place, award, options },
    board: boards(world).find(({ name }) => name === board),
    topic: topics(world).find((known) => known.title === topic),
    pictures: scenes.map((scene, index) => `scene-${scene}-${id * 10 + index}`),
    mentions: everybody.filter(({ nickname }) => mentions.includes(nickname)),
    tippers: new Set(kind === 'article' && !state.isInReview ? everybody.slice(-random.whole(2, 6)) : []),
    views: state.isInReview ? 1 : random.whole(200, 4000),
    likes: new Marks(state.isInReview ? 0 : random.whole(8, 160)),
    ...state,
  })
}

function crowd(world: World, post: Post): void {
  const random = world.random('crowd')
  const everybody = members(world).all.filter(({ uid }) => Number(uid) > 200_000)
  // A board without stock comments adds nothing.
  const remarks = ['骑行', '路线攻略', '摩旅'].flatMap((board) => comments[board] ?? [])
  // One counter runs through comments and replies: the 500 comments end at 1,500,499 and the
  // replies follow from 1,500,500.
  let id = 1_500_000
  post.views = 21_400
  // The newest comes first, a day old, and each further one is 8 minutes older. The last is thus
  // about 90.5 hours old, still younger than the post with its 96 hours. Raising CROWD much
  // further would date comments before the post. Texts repeat in turn once the remarks run out.
  post.comments = Array.from({ length: CROWD }, (_, place) =>
    newComment(id++, post, random.pick(everybody), world.now - DAY - place * 8 * MINUTE, {
      text: remarks[place % remarks.length] ?? '',
      likes: new Marks(place ? random.whole(0, 30) : 88),
    }),
  )
  const [floor] = post.comments
  if (!floor) return
  // Unlike the comments, replies run from oldest to newest, one per hour after the comment. The
  // comment is 24 hours old, so the eleventh reply is 13 hours old; more than 24 replies would
  // reach into the future.
  floor.replies = Array.from({ length: LONG_FLOOR }, (_, place) =>
    newComment(id++, post, random.pick(everybody), floor.time + (place + 1) * HOUR, {
      text: replies[place % replies.length] ?? '',
      to: floor.author,
    }),
  )
}
