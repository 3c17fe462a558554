/** A sample post. `scenes` names its pictures: see `scenes.ts`. */
export interface Draft {
  kind: 'article' | 'short' | 'news' | 'video' | 'poll' | 'question'
  title: string
  paragraphs: string[]
  scenes: string[]
  topic?: string
  /** The author's nickname, if it must be a certain member. */
  by?: string
  place?: string
  /** Goods, columns and activities that it points to, by their names. */
  goods?: string
  column?: string
  /** Points that the asker offers. */
  award?: number
  options?: string[]
}

type More = Omit<Partial<Draft>, 'kind' | 'title' | 'paragraphs' | 'scenes'>

const draft = (kind: Draft['kind'], title: string, text: string, scenes: string, more: More): Draft => ({
  kind,
  title,
  paragraphs: text.split('\n'),
  scenes: scenes.split(' ').filter(Boolean),
  ...more,
})

export const say = (text: string, scenes = '', more: More = {}) => draft('short', '', text, scenes, more)
export const write = (title: string, text: string, scenes = '', more: More = {}) =>
  draft('article', title, text, scenes, more)
export const film = (text: string, scene: string, more: More = {}) => draft('video', '', text, scene, more)
export const ask = (title: string, text: string, more: More = {}) => draft('question', title, text, '', more)
export const poll = (title: string, text: string, options: string[], more: More = {}) =>
  draft('poll', title, text, '', { options, ...more })
export const report = (title: string, text: string, scenes: string) =>
  draft('news', title, text, scenes, { by: '岚峰官方' })
