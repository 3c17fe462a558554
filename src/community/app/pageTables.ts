import type { CommunityPages } from '.'

const tables = import.meta.glob<CommunityPages>(['../*/**/pages.ts', '!../{api,core,store,ui}/**'], {
  eager: true,
  import: 'default',
})

/** The pages of all features. */
export const allPages: CommunityPages = Object.assign({}, ...Object.values(tables))
