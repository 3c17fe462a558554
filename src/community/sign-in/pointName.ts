import { wordOr } from '@/community/ui/viewer'

/** The site names its kinds of points; the two usual names are translated. */
export const pointName = (name: string): string =>
  wordOr(wordOr(name, '积分', 'signIn.score'), '经验', 'signIn.exp')
