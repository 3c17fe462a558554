/*
 * Registers the team ride pages by route, each with a dynamic import that loads its component only
 * when `page` is called.
 */
import { definePages } from '@/kit/pages'

const pages = definePages({
  'pages/teamRide/teamMap': {
    bar: 'none',
    scroll: false,
    title: 'app.teamRiding',
    page: () => import('./TeamMapPage.vue'),
  },
  'pages/teamRide/createOrJoinTeam': {
    title: 'app.teamRiding',
    page: () => import('./CreateOrJoinPage.vue'),
  },
  'pages/teamRide/editTeam': { title: 'app.modifyTheTeam', page: () => import('./EditTeamPage.vue') },
  'pages/teamRide/editDest': {
    title: 'app.modifyDestination',
    page: () => import('./EditDestinationPage.vue'),
  },
})
export default pages

/**
 * Merges these routes into the app's `PageTables`, so their types follow the table above.
 */
declare module '@/phone/core/routes' {
  interface PageTables {
    teamRide: typeof pages
  }
}
