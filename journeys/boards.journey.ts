/*
 * Plays riders, guests and moderators on boards, circles, channels and topics, through the same
 * labels a person would tap. A test opens a route with `openCommunity`, acts, and then checks the
 * page, and in places also the sandbox's `world`, which holds the stored state. Playwright
 * locators are looked up anew at each use, so one constant may stand for different elements before
 * and after a tab change or a step back. The order of calls matters: a fault given to
 * `sandbox.next` must be in place before the tap that sends the request, and a wait for a request
 * or response must be created before that tap too.
 */
import type { Page } from '@playwright/test'
import type { Sandbox } from '../sandbox/server'
import { applications } from '../sandbox/world/community/applications'
import { boards } from '../sandbox/world/community/boards'
import { arrangements } from '../sandbox/world/community/channels'
import { posts } from '../sandbox/world/community/posts'
import { SAMPLE } from '../sandbox/world/community/samplePosts'
import { topics } from '../sandbox/world/community/topics'
import { riders } from '../sandbox/world/riders'
import { expect, test } from './fixtures'
import { topPage } from './openPage'
import { atRest } from './rest'
import { snap } from './sheets/snap'
import { button, choose, expectPage, expectText, logInAgain, pane } from './steps'

/**
 * Hands back a locator for the named result and not an element found at that moment. Callers can
 * therefore tap it, wait for its new state or come back to it after a login without searching
 * again, as long as the result still shows.
 */
async function search(page: Page, name: string) {
  await page.getByRole('searchbox').fill(name)
  await button(page, '搜索').tap()
  return page.getByRole('group', { name })
}

test('a rider joins a board, applies to one and buys one', async ({ page, sandbox, openCommunity }) => {
  await openCommunity('pages/forum-page/classify-first')

  const gear = await search(page, '装备')
  // `exact` is needed because role names match by substring: 已加入 contains 加入, so a board that was
  // joined already would be tapped as well.
  await gear.getByRole('button', { name: '加入', exact: true }).tap()
  // This tap waits until the join shows as 已加入. Cancelling the question that follows keeps the
  // membership.
  await gear.getByRole('button', { name: '已加入' }).tap()
  await expect(page.getByText('确定要退出该版块吗？')).toBeVisible()
  await choose(page, '取消')

  await (await search(page, '领队之家')).getByRole('button', { name: '加入', exact: true }).tap()
  await page.getByPlaceholder('说说你带过的队').fill('带过三次皖南')
  await snap(page, 'application')
  // The refusal holds for one request to this path. The first 申请加入 therefore fails with a notice,
  // and the second goes through from the same form.
  sandbox.next({ path: '/agapi/com/joinBlock', fault: 'refused' })
  await choose(page, '申请加入')
  await expect(page.getByText('系统繁忙，请稍后再试')).toBeVisible()
  await choose(page, '申请加入')
  await expect(page.getByText('已申请加入“领队之家”')).toBeVisible()
  // The text was typed once, before the refusal, so finding it in the stored application shows
  // that the form kept it for the second attempt.
  expect(applications(sandbox.world)[0]).toMatchObject({ reason: '带过三次皖南', status: 'pending' })
  // Moves the sandbox's clock on by 60,000 ms, one minute, after which the pending application is
  // expected to have become a membership. The board is searched for again because the earlier
  // result was loaded before that.
  sandbox.world.advance(60_000)
  await expect((await search(page, '领队之家')).getByRole('button', { name: '已加入' })).toBeVisible()

  await (await search(page, '路书精选')).getByRole('button', { name: '付费' }).tap()
  await button(page, '付费加入').tap()
  await choose(page, '确定')
  await button(page, '进入版块').tap()
  await button(page, '立即发布').tap()
  await expect(page.getByRole('dialog').getByRole('button', { name: '动态' })).toBeVisible()
  await page.goBack()

  // The board's home page and its posts lead to each other, and are there once.
  await topPage(page)
    .getByRole('button', { name: /^路书精选/ })
    .tap()
  await button(page, '进入版块').tap()
  await expectPage(page, 'packageA/forum-detail/normal')
  // Two steps back, from the posts to the board's home page and from there to the directory, have
  // to be enough. If the round trip between the two had stacked either page a second time, one of
  // these steps would end on a copy.
  await page.goBack()
  await expectPage(page, 'packageA/forum-detail/index')
  await page.goBack()
  await expectPage(page, 'pages/forum-page/classify-first')
})

test('a board’s header keeps to its two activities after all of them were shown', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  // The id is looked up by name, so the test doesn't depend on a number. A world without this
  // board makes the `!` fail right here with a TypeError.
  const query = { fid: boards(sandbox.world).find(({ name }) => name === '组队约骑')!.id }
  await openCommunity('packageA/forum-detail/normal', { query })
  const all = button(page, '全部活动')
  // The parent of the button holds the header's text. It is read before the full list of
  // activities has been opened and serves as the expected value at the end.
  const header = (await all.locator('..').textContent()) ?? ''
  await all.tap()
  await expectPage(page, 'packageC/activity/wonderfuls')
  await atRest(page)

  // Opens the board again from inside the app, without a page load, so anything kept in memory
  // from the full list is still there. `query` goes in as an argument because the function runs in
  // the browser and can't see the test's variables.
  await page.evaluate(
    ({ fid }) => window.__phone?.pages.show(`packageA/forum-detail/normal?fid=${fid}`),
    query,
  )
  // A plain string has to match the whole text, apart from white space, so one more activity in
  // the header makes this fail.
  await expect(all.locator('..')).toHaveText(header)
})

test('a rider joins the next board while the first answer is late', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const [rider] = riders(sandbox.world).all
  // Runs before the page opens, so that both boards offer 加入 and no 已加入 stands on the page
  // beforehand. The one that appears at the end must then come from a tap in this test.
  for (const { members } of boards(sandbox.world)) members.delete(rider?.userId ?? '')
  await openCommunity('pages/forum-page/classify-first')
  sandbox.next({ path: '/agapi/com/addToForum', fault: 'late', ms: 10_000 })
  // The wait starts before the tap and is awaited before the second one. That makes sure the late
  // answer is spent on the first board's request and not on the second's.
  const late = page.waitForRequest(/addToForum/)
  await page.getByRole('group', { name: '改装' }).getByRole('button', { name: '加入' }).tap()
  await late
  await page.getByRole('group', { name: '路线攻略' }).getByRole('button', { name: '加入' }).tap()
  // The limit of 5,000 ms is shorter than the delay of 10,000 ms. If the second join waited for
  // the first answer, this would time out.
  await expect(button(page, '已加入')).toBeVisible({ timeout: 5000 })
})

test('a rider applies to the next board while the first answer is late', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('pages/forum-page/classify-first')
  // Sends an application and returns without waiting for its outcome, so that a second one can
  // begin while the first is still unanswered.
  const applyTo = async (name: string) => {
    await (await search(page, name)).getByRole('button', { name: '加入', exact: true }).tap()
    await choose(page, '申请加入')
  }
  sandbox.next({ path: '/agapi/com/joinBlock', fault: 'late', ms: 20_000 })
  await applyTo('领队之家')
  // Closes the first form, whose request is still under way with 20 seconds to go. The second
  // application has to be confirmed within 5 seconds, so it can't be queued behind the first.
  await choose(page, '暂不加入')
  await applyTo('二手交易')
  await expect(page.getByText('已申请加入“二手交易”')).toBeVisible({ timeout: 5000 })
})

test('a board leads a stranger to its home page and the cashier', async ({ page, openCommunity }) => {
  // The page of posts is asked for, but `leadsTo` names the board's home page as the one expected
  // to open, since this rider hasn't bought access.
  await openCommunity('packageA/forum-detail/normal', {
    query: { fid: 358 },
    leadsTo: 'packageA/forum-detail/index',
  })
  await button(page, '付费加入').tap()
  await expect(page.getByText('赛道学堂版块365天订阅')).toBeVisible()
})

test('a board counts a new member at once, and a moderator a new follower', async ({
  page,
  openCommunity,
}) => {
  await openCommunity('packageA/forum-detail/index', { query: { fid: 349 } })
  await expectText(page, '成员：2822')
  await button(page, '加入').tap()
  // Exactly one more than the 2822 above, with no reload in between: the page has to raise its own
  // count when the join succeeds.
  await expectText(page, '成员：2823')

  await button(page, '更多').tap()
  const raised = page.getByText('粉丝:31')
  // The raised number must be absent before the tap. Otherwise a 31 that stood there from the
  // start would let the last check pass without any follow.
  await expect(raised).toHaveCount(0)
  await button(page, '关注').tap()
  await expect(raised).toBeVisible()
})

test('a rider who joins a board from the directory is counted there', async ({ page, openCommunity }) => {
  await openCommunity('pages/forum-page/classify-third')
  await page.getByRole('tab', { name: '上路' }).tap()
  // The locator is used again after the step back, when it finds the row as the directory then
  // shows it. Joining on the board's page has to turn 2822 into 2823 there, without a reload by
  // the test.
  const row = page.getByRole('group', { name: '组队约骑' })
  await expect(row).toContainText('关注：2822')
  await row.tap()
  await button(page, '加入').tap()
  await expect(button(page, '已加入')).toBeVisible()
  await page.goBack()
  await expect(row).toContainText('关注：2823')
})

test('a rider can leave a board among the suggestions', async ({ page, openCommunity }) => {
  await openCommunity('packageB/index/infollow/more')
  await page.getByRole('tab', { name: '版块' }).tap()
  // More than one suggestion can carry this button, and a tap on several matches is an error in
  // Playwright, hence `first()`.
  await button(page, '退出').first().tap()
  await expect(page.getByText('确定不再关注？')).toBeVisible()
})

test('a paid board among the suggestions is bought on its own page, and no tap gives it up', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  // Skips the first board and takes the second and third. Both get a price, and the membership is
  // then deleted from the third alone, so the list holds one paid board the rider belongs to and
  // one they could buy. This has to happen before the page opens.
  const [, bought, offered] = boards(sandbox.world)
  for (const board of [bought, offered]) board!.price = { type: 3, amount: 20 }
  offered?.members.delete(riders(sandbox.world).all[0]?.userId ?? '')
  await openCommunity('packageB/index/infollow/more')
  await page.getByRole('tab', { name: '版块' }).tap()
  // The paid board that was bought shows 已加入 as plain text, where a free one in the test above has
  // a 退出 button to tap.
  await expect(page.getByText('已加入')).toBeVisible()
  await pane(page).getByRole('button', { name: '关注' }).first().tap()
  // The tap on 关注 leads to the board's own page, where 付费加入 is still on offer, so nothing was
  // joined or bought on the way.
  await expectPage(page, 'packageA/forum-detail/index')
  await expect(button(page, '付费加入')).toBeVisible()
})

test('a guest of a paid board is asked to log in', async ({ page, openCommunity }) => {
  await openCommunity('packageA/forum-detail/index', { query: { fid: 359 }, guest: true })
  await expect(page.getByText('当前内容来源付费圈子')).toBeVisible()
  await snap(page, 'guest gate')
  await choose(page, '查看圈子')
  // The address is matched by a part of it, so whatever else it carries along to the login doesn't
  // matter.
  await expect(page).toHaveURL(/login-reg/)
})

test('a guest who gives up the login is back in the same tab', async ({ page, openCommunity }) => {
  // A row names a page, a tab to pick there and a button under that tab which sends a guest to the
  // login. `wish` is a pattern because such labels can hold more than the word itself, such as a
  // count.
  const visits: { route: string; query?: Record<string, number>; name: string; wish: RegExp }[] = [
    { route: 'packageA/forum-detail/normal', query: { fid: 345 }, name: '图文', wish: /赞/ },
    { route: 'pages/forum-page/classify-first', name: '用户版块', wish: /加入/ },
    { route: 'packageA/ucard/ucard', query: { id: 200003 }, name: '动态', wish: /赞/ },
    { route: 'pages/index/index', name: '摩旅', wish: /赞/ },
  ]
  for (const { route, query, name, wish } of visits) {
    await openCommunity(route, { guest: true, query })
    const tab = topPage(page).getByRole('tab', { name })
    await tab.tap()
    // Lets the picked tab finish loading, so that the tap on the wish meets its own content and
    // not something about to be replaced.
    await atRest(page)
    await topPage(page).getByRole('button', { name: wish }).first().tap()
    await button(page, '关闭').tap()
    await expectPage(page, route)
    // Being on the right route isn't enough: a page built anew would show its first tab again. The
    // same locator is asked whether the tab picked before the login is still the selected one.
    await expect(tab).toHaveAttribute('aria-selected', 'true')
  }
})

test('a guest who logs in to join a board doesn’t have to search for it again', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('pages/forum-page/classify-first', { guest: true })
  const gear = await search(page, '装备')
  await gear.getByRole('button', { name: '加入' }).tap()
  await logInAgain(page, sandbox)
  // `gear` still points at the search result from before the login, and no new search is made, so
  // this tap works only if the results came through it. The join has to be tapped again, as the
  // login doesn't carry it out.
  await gear.getByRole('button', { name: '加入' }).tap()
  await expect(gear.getByRole('button', { name: '已加入' })).toBeVisible()
})

test('a guest logs in before they write an application or a report', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const board = boards(sandbox.world).find(({ name }) => name === '改装')
  // Makes the board ask for an application, set before the page opens so that the button in the
  // search results leads to the form.
  if (board) board.takesApplications = true
  await openCommunity('packageA/search/search-result', { guest: true, query: { key: '日' } })
  await page.getByRole('tab', { name: '帖子' }).tap()
  await button(page, '改装').first().tap()
  // Touching the empty field is enough to lead to the login. Nothing has been typed by then, so no
  // text can be lost on the way.
  await page.getByPlaceholder('简单介绍一下自己').tap()
  await expect(page).toHaveURL(/login-reg/)

  await openCommunity('packageA/ucard/ucard', { guest: true, query: { id: 200003 } })
  await button(page, '更多').first().tap()
  await choose(page, '举报')
  await expect(page).toHaveURL(/login-reg/)
})

test('a moderator sorts a board, pins and moves a post, and pushes one to a channel', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('packageA/forum-detail/normal', { query: { fid: 345 } })
  await button(page, '排序：发布时间').tap()
  // Watches the request's body for the new sort key, since the address alone wouldn't tell the two
  // orders apart here. `postData()` is null for a request without a body, which `?.` and `??
  // false` turn into no match.
  const sorted = page.waitForRequest((request) => request.postData()?.includes('reply_time') ?? false)
  await choose(page, '回复时间')
  await sorted
  await page.getByRole('tab', { name: '热门' }).tap()
  await expect(page.getByRole('button', { name: /^排序/ })).toHaveCount(0)
  await page.getByRole('tab', { name: '视频' }).tap()
  // Stands for whichever article is first in the tab that shows. Under 视频 it is the clip that gets
  // pinned. Back under 全部 the same locator finds that tab's first article, so the check of its
  // title proves that the pin put the clip on top.
  const video = page.getByRole('article').first()
  await video.getByRole('button', { name: '更多' }).tap()
  await choose(page, '列表置顶')
  await choose(page, '3 天')
  await expect(video.getByText('推荐')).toBeVisible()
  await page.getByRole('tab', { name: '全部' }).tap()
  await expect(video).toContainText('收工以后的十二个弯')
  // The menu has to be gone before 更多 is tapped again, as an open dialog would still lie over the
  // post.
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await video.getByRole('button', { name: '更多' }).tap()
  await choose(page, '移帖')
  await page.getByRole('button', { name: /^改装/ }).tap()
  await choose(page, '是')
  await expect(page).toHaveURL(/post-page\?id=/)

  await openCommunity('packageA/post-page/post-page', { query: { id: SAMPLE.article } })
  await button(page, '更多').first().tap()
  await choose(page, '频道推荐')
  await expectText(page, '投稿说明')
  // The reload drops what the app held in memory, so the page must know from its address which
  // post it is about to push.
  await page.reload()
  await button(page, '确定').tap()
  await expect(page.getByText('推送成功')).toBeVisible()
  await choose(page, '好的')
  await expectPage(page, 'packageA/post-page/post-page')

  // Both requests behind the channel page are refused once. The page then offers 重试, and that
  // second attempt gets real answers. The checks after it cover both the posts and the channels'
  // names.
  for (const path of ['showChannelList', 'getChannelDataList']) {
    sandbox.next({ path: `/agapi/Channel/${path}`, fault: 'refused' })
  }
  await openCommunity('packageA/channel/detail', { query: { id: 12 } })
  await button(page, '重试').tap()
  await expect(page.getByRole('article').first()).toContainText('环千岛湖')
  await expect(page.getByText('摩旅', { exact: true })).toBeVisible()
})

test('a picked channel outlives a lapsed session, so that the next tap pushes to no other', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('packageA/channel/recommend', { query: { id: SAMPLE.article } })
  // Matched by its beginning because the label goes on to include the picked channel, as the check
  // for 改装 shows.
  const channel = button(page, /^频道/)
  await channel.tap()
  await page.getByRole('dialog').getByText('改装').tap()
  await choose(page, '确定')
  await expect(channel).toContainText('改装')
  // Waits for running requests to end before the session lapses, so that the lapse is first met by
  // the tap on 确定.
  await atRest(page)

  sandbox.situation('login lapsed')
  await button(page, '确定').tap()
  await logInAgain(page, sandbox)
  // After the login the choice must still read 改装. A form that had gone back to its default would
  // send the post to another channel with the next tap.
  await expect(channel).toContainText('改装')
})

test("a pinned post that a moderator deletes doesn't return with the next tab", async ({
  page,
  sandbox,
  openCommunity,
}) => {
  // Pins the sample post in the world before the board opens, so that it stands there from the
  // first load.
  Object.assign(posts(sandbox.world).byId(SAMPLE.article)!.pins, { detail_top: Infinity })
  await openCommunity('packageA/forum-detail/normal', { query: { fid: 345 } })
  const pinned = page.getByRole('article').filter({ hasText: '环千岛湖' })
  await expectText(page, '内容：994')
  await pinned.getByRole('button', { name: '更多' }).tap()
  await choose(page, '删帖')
  await button(page, '删除').tap()
  // The count goes from 994 to 993 on the open page, which also shows that the deletion was
  // carried out before the tabs are changed.
  await expectText(page, '内容：993')
  await page.getByRole('tab', { name: '热门' }).tap()
  await atRest(page)
  await page.getByRole('tab', { name: '全部' }).tap()
  await atRest(page)
  // Waits for some post to show first. An empty list that is still loading would satisfy the count
  // of zero without proving anything.
  await expect(page.getByRole('article').first()).toBeVisible()
  await expect(pinned).toHaveCount(0)
})

test('another tab of a board starts at its first post', async ({ page, openCommunity }) => {
  await openCommunity('packageA/forum-detail/normal', { query: { fid: 345 } })
  // Finds the first article anew at each use: the one scrolled out of sight belongs to the tab the
  // page opened with, the one that must be in sight at the end to 热门.
  const first = page.getByRole('article').first()
  // The wheel turns whatever lies under the mouse, so the pointer has to be over the posts first.
  await first.hover()
  await page.mouse.wheel(0, 2500)
  await expect(first).not.toBeInViewport()
  await page.getByRole('tab', { name: '热门' }).tap()
  await expect(first).toBeInViewport()
})

test('the end of posts in two columns brings their next part and leaves the reader in place', async ({
  page,
  openCommunity,
}) => {
  await openCommunity('packageA/forum-detail/normal', { query: { fid: 345 } })
  await page.getByRole('tab', { name: '图文' }).tap()
  await atRest(page)
  // Created after the tab has come to rest. Any earlier, it could be settled by the answer with
  // the tab's first posts instead of the next part.
  const next = page.waitForResponse(/forumPostList/)
  // Scrolls to the very end and keeps the height from before the next part arrives.
  const height = await page.locator('.scroll-area').evaluate((area) => {
    area.scrollTo(0, area.scrollHeight)
    return area.scrollHeight
  })
  await next
  await atRest(page)
  // With a height of 4,000 and a window of 800, the end lies at 3,200, which is below 4,000 and
  // passes. Had the page followed the new end after growing to 8,000, it would stand at 7,200 and
  // fail.
  expect(await page.locator('.scroll-area').evaluate((area) => area.scrollTop)).toBeLessThan(height)
})

test('a rider founds a circle, and another joins by its link', async ({
  page,
  secondPage,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('pages/forum-page/classify-first')
  await page.getByRole('tab', { name: '用户版块' }).tap()
  await expect(page.getByRole('group', { name: '城北早餐局' })).toBeVisible()
  await snap(page, 'circles')
  await button(page, '创建').tap()
  await page.getByLabel('名称').fill('周三夜骑')
  await page.getByLabel('标语').fill('下班就走')
  await page.getByRole('button', { name: /^分区/ }).tap()
  await choose(page, '确定')
  await page.getByPlaceholder('请输入版块简介').fill('每周三晚上八点集合。')
  await page.getByRole('checkbox').check()
  await button(page, '提交').tap()
  await expect(page.getByRole('button', { name: /周三夜骑/ })).toHaveCount(2)

  // The circle just founded is the last entry in the world's list of boards. Its invitation code
  // is read from there because the page isn't asked for it. With an empty code the second rider's
  // join would fail.
  const inviteCode = boards(sandbox.world).at(-1)?.circle?.codes.direct ?? ''
  await openCommunity('packageA/circle/invite', {
    page: secondPage,
    account: '13800000002',
    query: { inviteCode },
  })
  await button(secondPage, '立即加入').tap()
  // Two members: the founder and the rider who has just come by the link.
  await expect(secondPage.getByText('成员：2')).toBeVisible()

  await button(secondPage, '已加入').tap()
  await choose(secondPage, '确定')
  await expectText(secondPage, '成员：1')
  await secondPage.goBack()
  // The invitation page below was loaded before the join and the leaving. On return it has to
  // offer the join again and not remember a membership that has ended.
  await expect(button(secondPage, '立即加入')).toBeVisible()
})

test('a poster that comes late leaves alone who has moved on', async ({ page, sandbox, openCommunity }) => {
  await openCommunity('packageA/forum-detail/normal', { query: { fid: 345 } })
  await button(page, '分享').first().tap()
  sandbox.next({ path: '/agapi/com/getShareContent', fault: 'late', ms: 1500 })
  // This settles when the answer arrives, not when a picture is finished. `atRest` afterwards
  // gives the app time to act on the answer, so that a poster opened too late would be caught by
  // the last check.
  const isDrawn = page.waitForResponse(/getShareContent/)
  await choose(page, '生成海报')
  await page.evaluate(() => window.__phone?.pages.show('packageA/topic/topic-class'))
  await isDrawn
  await atRest(page)
  await page.goBack()
  await expectPage(page, 'packageA/forum-detail/normal')
  await atRest(page)
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

test('a poster that is closed while its pictures load leaves the page free, and can be opened again', async ({
  page,
  openCommunity,
}) => {
  await openCommunity('packageA/forum-detail/normal', { query: { fid: 345 } })
  await atRest(page)
  // A handler that neither continues nor answers leaves the request hanging, so the poster can't
  // finish. It is set once the board is at rest, to spare the board's own pictures.
  await page.route('**/sandbox/pictures/**', () => {})
  const wait = page.getByRole('progressbar', { name: '请稍候..' })
  // The second round proves that closing the first left nothing behind: the share button must
  // respond and the progress bar must come up again.
  for (let time = 0; time < 2; time++) {
    await button(page, '分享').first().tap()
    await choose(page, '生成海报')
    await expect(wait).toBeVisible()
    await page.goBack()
    await expect(wait).toBeHidden()
  }
})

test('an invitation that is refused late leaves alone who has moved on', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const circle = boards(sandbox.world).find(({ id }) => id === 902)?.circle
  await openCommunity('packageA/circle/invite', {
    account: '13800000002',
    query: { inviteCode: circle?.codes.direct ?? '' },
  })
  // The code is renewed after the page has loaded with the old one. The join therefore sends a
  // code that is no longer valid and is refused, 1,500 ms late, when the rider is already on
  // another page.
  if (circle) circle.codes.direct = 'renewed'
  sandbox.next({ path: '/agapi/com/activeInviteCode', fault: 'late', ms: 1500 })
  const isRefused = page.waitForResponse(/activeInviteCode/)
  await button(page, '立即加入').tap()
  await page.evaluate(() => window.__phone?.pages.show('packageA/topic/topic-class'))
  await isRefused
  await atRest(page)
  // A refusal handled as if its page still showed could go back or redirect from here, so the
  // topic page must still be on top.
  await expectPage(page, 'packageA/topic/topic-class')
})

/**
 * Gives the titles in their stored order as one string, which compares order and content at once.
 * The result is undefined if nothing is stored for this rider.
 */
const channelsOf = ({ world }: Sandbox, uid: string) =>
  arrangements(world)
    .get(uid)
    ?.map(({ title }) => title)
    .join(' ')

test('a new member’s favourite channels come first, and take no other away', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('packageA/channel/guide-channel')
  for (const channel of ['安全', '同城']) await button(page, channel).tap()
  await button(page, '(已 选 2 个 ) 选 好 了').tap()
  // The picks were 安全 and then 同城, yet 同城 is expected first, so the order of the taps isn't what
  // counts. The two come right after 推荐 and 关注, with the other channels behind them.
  await button(page, '选好了').tap()
  // Polled because the arrangement reaches the world through a request, and no text on the page
  // tells when it has been stored.
  await expect
    .poll(() => channelsOf(sandbox, '100200'))
    .toBe('推荐 关注 同城 安全 视频 版块 热榜 摩旅 改装 随手拍 直播')
})

test('a rider arranges their channels and follows a topic', async ({ page, sandbox, openCommunity }) => {
  await openCommunity('packageA/channel/index')
  await button(page, '装备').tap()
  await button(page, '编辑').tap()
  await button(page, '移除热榜').tap()
  // The drag is done by hand with the mouse: press on 装备, move, release. The move is split into
  // five steps so that the page gets moves in between and not a single jump to the target.
  await button(page, '移除装备').hover()
  await page.mouse.down()
  const target = await button(page, '移除版块').boundingBox()
  // Aims 40 to the right of and 20 below the top left corner of 版块. Dropped there, 装备 lands just
  // before it, while 热榜, removed earlier, is missing from the expected order.
  await page.mouse.move((target?.x ?? 0) + 40, (target?.y ?? 0) + 20, { steps: 5 })
  await page.mouse.up()
  await expect
    .poll(() => channelsOf(sandbox, '100200'))
    .toBe('推荐 关注 视频 装备 版块 摩旅 改装 随手拍 同城 直播')

  await openCommunity('packageA/topic/topic-class')
  const row = page.getByRole('group', { name: '日出骑行' }).first()
  await row.getByRole('button', { name: /#日出骑行#/ }).tap()
  await page.getByRole('region', { name: '日出骑行' }).getByRole('button', { name: '已关注' }).tap()
  await expect(page.getByText('已取消关注')).toBeVisible()
  // The topic named below its posts is the one that is open.
  await button(page, '# 日出骑行').first().tap()
  await atRest(page)
  // One step back has to reach the list of topics. If the tap on the topic's own name had opened
  // the same topic again, this would end on the first copy.
  await button(page, '返回').tap()
  await expectPage(page, 'packageA/topic/topic-class')
  // `exact` keeps 已关注, which contains the same characters, from passing as the button of a topic
  // that is not followed.
  await expect(row.getByRole('button', { name: '关注', exact: true })).toBeVisible()
})

test('a rider who follows no topic finds one, and has it on the list', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  // Empties the followers of all topics in the world before the page loads, which brings up the
  // empty list with its way to the topics.
  for (const { followers } of topics(sandbox.world)) followers.clear()
  await openCommunity('packageA/topic/my-topic')
  await button(page, '去看看话题').tap()
  await page.getByRole('group').first().getByRole('button', { name: '关注', exact: true }).tap()
  await expect(page.getByText('关注成功')).toBeVisible()
  await button(page, '返回').tap()
  // Back on the list that was empty when it opened, the new topic must show without a reload.
  await expect(button(page, '已关注')).toBeVisible()
})

test('a member who leaves a restricted board is told so once', async ({ page, sandbox, openCommunity }) => {
  const [rider] = riders(sandbox.world).all
  const fid = 357
  // Makes the rider a member directly in the world, without an application, and before the page
  // opens, so that the board lets them in.
  boards(sandbox.world)
    .find(({ id }) => id === fid)
    ?.members.add(rider?.userId ?? '')
  await openCommunity('packageA/forum-detail/normal', { query: { fid } })
  await button(page, '已加入').tap()
  await choose(page, '确定')
  await expect(page.getByText('抱歉，您暂无权限访问版块，请加入后访问。')).toBeVisible()
  await choose(page, '确定')
  await expect(button(page, '申请加入')).toBeVisible()
  // Leaving and the loss of access could both raise the message. After one 确定 no further dialog
  // may be open.
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

test('a featured post of a paid board leads back to the page that shows it, not to a second one', async ({
  page,
  openCommunity,
}) => {
  const home = 'packageA/forum-detail/index'
  await openCommunity(home, { query: { fid: 358 } })
  await topPage(page).getByText('三号弯的刹车点').tap()
  await expectPage(page, 'packageA/post-page/post-page')
  await expectPage(page, home)
  // The count includes pages hidden beneath the top one, so a second home page on the stack would
  // make it two.
  await expect(page.locator(`[data-page="${home}"]`)).toHaveCount(1)
})

test('the publish menu of a board opens again while its first check is late', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('packageA/forum-detail/index', { query: { fid: 345 } })
  // The answer stays out for 20 seconds, long enough for the menu to be opened, closed and opened
  // again while the check is pending. The menu must neither wait for it nor be blocked by it.
  sandbox.next({ path: '/agapi/com/isUserProhibit', fault: 'late', ms: 20_000 })
  await button(page, '发布').tap()
  await expect(page.getByRole('dialog')).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await button(page, '发布').tap()
  await expect(page.getByRole('dialog')).toBeVisible()
})

test('a muted member whose menu closes while a picker is open is told why after it', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('packageA/forum-detail/index', { query: { fid: 345 } })
  // Set after the page has loaded, so the mute comes to light with the check that the publish menu
  // sends.
  sandbox.world.settings.muted = true
  for (const [kind, file] of [
    ['动态', 'dist/static/img/carModel.png'],
    ['视频', 'sandbox/outside/videos/ride-1.webm'],
  ] as const) {
    // With the check held back for a second, a kind can still be tapped and its file picker opened
    // before the refusal arrives.
    sandbox.next({ path: '/agapi/com/isUserProhibit', fault: 'late', ms: 1000 })
    sandbox.next({ path: '/agapi/com/forumClassList', body: { code: 200, msg: 'ok', data: { list: [] } } })
    await button(page, '发布').tap()
    const picker = page.waitForEvent('filechooser')
    await choose(page, kind)
    const chooser = await picker
    const reason = page.getByText('您已被禁言')
    await expect(reason).toBeVisible()
    await expect(page.getByRole('dialog')).toHaveCount(0)
    // The notice has to disappear before a file is chosen. Otherwise the next check for it could
    // be met by the first notice and wouldn't show that the reason is given again after the
    // picker.
    await expect(reason).toBeHidden()
    await chooser.setFiles(file)
    await expect(reason).toBeVisible()
    await expect(reason).toBeHidden()
    // The chosen file must not lead a muted member on to the publishing page.
    await expectPage(page, 'packageA/forum-detail/index')
  }
})

test('another kind can be tapped while the board is checked for the first', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const path = '/agapi/com/forumClassList'
  await openCommunity('packageA/forum-detail/index', { query: { fid: 345 } })
  await button(page, '发布').tap()
  sandbox.next({ path, fault: 'late', ms: 3000 })
  // The array holds three promises that are deliberately not awaited together. The picker and the
  // request come first, another kind is tapped next, and the answer is due 3 seconds after the
  // request.
  const [picker, asked, answered] = [
    page.waitForEvent('filechooser'),
    page.waitForRequest(`**${path}*`),
    page.waitForResponse(`**${path}*`),
  ]
  await choose(page, '动态')
  await (await picker).setFiles('dist/static/img/carModel.png')
  await asked
  await choose(page, '帖子')
  await expectPage(page, 'user/publish/classify')
  // Waits until the late answer's body is complete, so that the app has it in hand before the test
  // goes on.
  await (await answered).finished()
  await atRest(page)
  await button(page, '综合').tap()
  // The classes on the page opened for 帖子 must still work after the answer meant for 动态 has
  // arrived.
  await expectPage(page, 'user/publish/publish')
})
