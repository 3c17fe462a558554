/*
 * Maps the route paths of the member area to functions that import a Vue page. Nothing in the
 * table loads a page by itself: a page's module is requested when its import function is called.
 * The object goes through definePages, and the result serves twice, as the default export and as
 * the type that is merged into FeaturePages below.
 */
import { definePages } from '@/community/core/definePages'

/**
 * The keys are route strings that other code relies on. Both edit-school and edit-unit open
 * DirectoryPage, and useDirectory tells them apart by whether the route ends in "school", so a
 * renamed school route would silently become the unit picker.
 */
const pages = definePages({
  'pages/user/index': () => import('./me/MePage.vue'),
  'packageA/ucard/ucard': () => import('./card/CardPage.vue'),

  'packageA/ucard/ucard-edit': () => import('./profile/ProfilePage.vue'),
  'packageB/publish/edit-intro': () => import('./profile/SignaturePage.vue'),
  'packageB/publish/edit-nickname': () => import('./profile/NicknamePage.vue'),
  'packageB/publish/edit-photo': () => import('./profile/PhotosPage.vue'),
  'packageB/publish/edit-school': () => import('./profile/DirectoryPage.vue'),
  'packageB/publish/edit-unit': () => import('./profile/DirectoryPage.vue'),

  'packageA/ucenter-list/page-post': () => import('./posts/MemberPostsPage.vue'),
  'packageA/ucenter-list/page-collect': () => import('./favourites/FavouritesPage.vue'),

  'packageA/ucenter-list/page-follow': () => import('./people/FollowsPage.vue'),
  'packageA/ucenter-list/page-fans': () => import('./people/FansPage.vue'),
  'packageA/ucenter-list/recommended-users': () => import('./people/RecommendedPage.vue'),
  'packageA/ucenter-list/search-follow': () => import('./people/FollowSearchPage.vue'),
  'packageB/index/infollow/more': () => import('./people/SuggestionsPage.vue'),

  'packageA/set/set': () => import('./settings/SettingsPage.vue'),
  'packageA/conceal/conceal': () => import('./settings/PrivacyPage.vue'),
  'packageA/conceal/blacklist/blacklist': () => import('./settings/BlacklistPage.vue'),

  'packageC/renzheng/index': () => import('./certification/CentrePage.vue'),
  'packageC/renzheng/detail': () => import('./certification/KindPage.vue'),
  'packageC/renzheng/form': () => import('./certification/ApplicationPage.vue'),
  'packageC/renzheng/qsDetail': () => import('./certification/FaqPage.vue'),

  'packageA/about-us/about-us': () => import('./about/AboutPage.vue'),
  'packageA/about-us/license-center': () => import('./about/LicencesPage.vue'),
  'packageA/article/article': () => import('./about/ArticlePage.vue'),
  'packageA/set/contact': () => import('./about/ContactPage.vue'),
  'packageA/h5-guide-app/h5-guide-app': () => import('./about/AppGuidePage.vue'),
})
export default pages

/**
 * The module path has to match the one imported above, or the interface would not merge with the
 * shared FeaturePages.
 */
declare module '@/community/core/definePages' {
  interface FeaturePages {
    /**
     * Taken from the table itself, so an added or removed route changes the type without a second
     * list.
     */
    user: typeof pages
  }
}
