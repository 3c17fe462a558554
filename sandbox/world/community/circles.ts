/*
 * Builds circles, the boards founded by members, and lists the partitions they are sorted into.
 * `newCircle` makes a blank one with its owner and invitation codes, and `firstCircles` fills such
 * blanks from the seed rows. A circle stores its partition by id while the board's `group` holds a
 * copy of the partition's name, so the two have to change together.
 */
import type { Board } from './boards'

export const CircleStatus = { open: 1, inReview: 2, refused: 3 }

/** The extra fields of a board that a member has founded. */
export interface Circle {
  owner: string
  partitionId: number
  summary: string
  background: string
  status: number
  /** The codes of its invitation links: one lets in at once, the other files an application. */
  codes: { direct: string; reviewed: string }
}

export type CircleBoard = Board & { circle: Circle }

export const partitions = ['同城', '同款车', '同好'].map((name, place) => ({ id: place + 1, name }))

export const FIRST_CIRCLE_ID = 901

type Seed = [name: string, title: string, logo: string, partitionId: number, uids: string[], status?: number]

/** The first uid is the owner's. */
const seeds: Seed[] = [
  ['城北早餐局', '七点的豆浆，八点的山', 'still:steaming-bowl', 1, ['100201', '100200', '200002']],
  ['追风 500 车友会', '同一台车，一百种骑法', 'ridge', 2, ['200003', '200002', '200004', '200005']],
  ['帐篷与摩托', '骑到哪儿，睡到哪儿', 'grassland', 3, ['200004', '200003']],
  ['西湖夜骑', '十点以后，路是我们的', 'night', 1, ['100200'], CircleStatus.inReview],
  ['压弯研究所', '每个弯都有最优解', 'dusk', 3, ['100200'], CircleStatus.refused],
]

/**
 * Partition 0 stands for none yet, since the real ids start at 1. The codes follow from the id:
 * circle 901 gets `ring901` and `gate901`, so ids must not repeat.
 */
export function newCircle(id: number, owner: string): CircleBoard {
  return {
    ...{ id, name: '', group: '', title: '', picture: '', rules: '' },
    members: new Set([owner]),
    moderators: new Set([owner]),
    circle: {
      ...{ owner, partitionId: 0, summary: '', background: '', status: CircleStatus.open },
      codes: { direct: `ring${id}`, reviewed: `gate${id}` },
    },
  }
}

export const firstCircles = (): CircleBoard[] =>
  seeds.map(([name, title, logo, partitionId, uids, status = CircleStatus.open], place) => {
    // The row's place sets the id, so the third seed becomes 903. Inserting a row shifts the ids,
    // codes and picture addresses of those after it.
    const board = newCircle(FIRST_CIRCLE_ID + place, uids[0] ?? '')
    return {
      ...board,
      name,
      title,
      group: partitions[partitionId - 1]?.name ?? '',
      picture: `/sandbox/pictures/scene-${logo}-${board.id}.svg`,
      rules: '准时，守序，戴好护具再出发。',
      members: new Set(uids),
      circle: {
        ...board.circle,
        partitionId,
        status,
        summary: `${title}。每周都有固定活动，欢迎新朋友。`,
        background: `/sandbox/pictures/scene-dawn-${board.id}.svg`,
      },
    }
  })
