/*
 * Plays a user's way through the sign-in, task and ranking pages in a browser and checks what the
 * screen says after the taps. A test opens its page through the openCommunity fixture and queues a
 * fault or a body with sandbox.next before the tap that sends the request, because it is spent on
 * the next request to that path. Points are read before an action and polled after it.
 */
import type { Page } from '@playwright/test'
import { SAMPLE } from '../sandbox/world/community/samplePosts'
import { expect, test } from './fixtures'
import { atRest } from './rest'
import { snap } from './sheets/snap'
import { pane } from './steps'

/**
 * Resolves once the step back has been asked for, without waiting for the page to change, so
 * callers follow it with a tap or an expectation that waits.
 */
const goBack = (page: Page) => page.evaluate(() => history.back())

/**
 * Matches text that is nothing but digits and the unit, so a reward such as 积分 +8 doesn't count.
 * parseInt stops at the space: 120 积分 gives 120. A second match on the screen would make innerText
 * throw.
 */
async function pointsOn(page: Page): Promise<number> {
  return parseInt(await page.getByText(/^\d+ 积分$/).innerText())
}

test('a member signs in at the second try, and finds themselves in the ranking', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('pages/index/index')
  sandbox.next({ path: '/agapi/user/signNow', fault: 'refused' })
  await page.getByRole('button', { name: '签到' }).tap()
  await expect(page.getByText('系统繁忙，请稍后再试')).toBeVisible()
  await expect(page.getByRole('heading', { name: '已连续签到 3 天' })).toBeVisible()
  // Read after the refused try, so the 8 points below come from the second one alone.
  const before = await pointsOn(page)

  await page.getByRole('button', { name: '点击签到' }).tap()
  await expect(page.getByRole('dialog').getByText('积分 +8')).toBeVisible()
  await snap(page, 'reward')
  await page.getByRole('button', { name: '去分享' }).tap()
  await expect(page.getByRole('heading', { name: '已连续签到 4 天' })).toBeVisible()
  await expect(page.getByRole('listitem').filter({ hasText: '已签' }).first()).toBeVisible()
  await expect.poll(() => pointsOn(page)).toBe(before + 8)

  await page.reload()
  await expect(page.getByRole('button', { name: '已签到' })).toBeDisabled()
  await page.getByRole('tab', { name: '每周任务' }).tap()
  // This task is done on the same page, so one step back still leads home.
  const task = page.getByRole('listitem').filter({ hasText: '本周签到五天' })
  await task.getByRole('button', { name: '去完成' }).tap()
  await expect(page.getByRole('button', { name: '已签到' })).toBeInViewport()
  await page.getByRole('button', { name: '返回' }).tap()
  await page.getByRole('button', { name: '排行榜' }).tap()
  await page.getByRole('button', { name: '今天谁起得最早' }).tap()
  await expect(pane(page).getByRole('button', { name: /山野的风 \d\d:\d\d/ })).toBeVisible()
  await page.getByRole('tab', { name: '连续签到' }).tap()
  // The 3 days from before and today's sign-in make the 4 that the ranking must show.
  await pane(page).getByRole('button', { name: '山野的风 4 天' }).tap()
  await expect(page).toHaveURL(/ucard\/ucard\?id=100200/)
})

test('a comment finishes its task and is paid', async ({ page, openCommunity }) => {
  await openCommunity('user/sign-in/sign-in', { query: { unsign: 1 } })
  const task = page.getByRole('listitem').filter({ hasText: '写一条评论' })
  await expect(task.getByRole('button', { name: '去完成' })).toBeVisible()
  const before = await pointsOn(page)

  // A new hash keeps the document and adds a history entry, which goBack needs later. The id is an
  // argument because the function runs in the browser and can't see SAMPLE.
  await page.evaluate((id) => (location.hash = `/packageA/post-page/post-page?id=${id}`), SAMPLE.article)
  await page.locator('footer').getByRole('button').first().tap()
  await page.getByRole('textbox').fill('下次一起')
  await page.getByRole('button', { name: '发送' }).tap()
  await expect(page.getByRole('textbox')).toBeHidden()
  await goBack(page)
  await expect(task.getByText('已完成')).toBeVisible()
  await expect.poll(() => pointsOn(page)).toBe(before + 5)
})

test('a guest pages through the rankings', async ({ page, sandbox, openCommunity }) => {
  await openCommunity('packageA/ranking/index', { guest: true })
  await page.getByRole('tab', { name: '动态' }).tap()
  await page.getByRole('button', { name: '热评榜' }).tap()
  await expect(page).toHaveURL(/forum\?type=3/)
  await expect(pane(page).getByRole('img', { name: '1.' })).toBeVisible()

  sandbox.next({ path: '/commonapi/rank/ThreadRankList', fault: 'refused' })
  await page.getByRole('button', { name: '总排行 时间' }).tap()
  await snap(page, 'periods')
  await page.getByRole('button', { name: '周排行' }).tap()
  await pane(page).getByRole('button', { name: '重试' }).tap()
  await expect(pane(page).getByRole('img', { name: '1.' })).toBeVisible()

  await goBack(page)
  // One refusal meets the first load and one the retry, so it is the change of tab that brings a
  // list.
  sandbox.next({ path: '/commonapi/rank/UserRankList', fault: 'refused', times: 2 })
  await page.getByRole('button', { name: '人气榜' }).tap()
  await pane(page).getByRole('button', { name: '重试' }).tap()
  await page.getByRole('tab', { name: '周榜' }).tap()
  await expect(pane(page).getByRole('button', { name: /^4\. / })).toBeVisible()
  await page.getByRole('tab', { name: '总榜' }).tap()
  const places = pane(page).getByRole('button', { name: /^\d+\. / })
  // Scrolling to the last row fetches the next part, and last() is looked up again on every pass.
  // The short timeout ends a miss quickly, so the scroll is repeated until place 38 is there.
  await expect(async () => {
    await places.last().scrollIntoViewIfNeeded()
    await expect(pane(page).getByRole('button', { name: /^38\. / })).toBeVisible({ timeout: 300 })
  }).toPass()
  // Places differ even if a row was loaded twice, so they are cut off first: 12.晚风 becomes 晚风, and
  // a repeated row makes the set smaller than the list.
  const names = (await places.allInnerTexts()).map((text) => text.replace(/^\d+\./, ''))
  expect(new Set(names).size).toBe(names.length)
})

test('a ranking that is chosen by its tab stays on the screen, though its card takes another place', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const ranking = (id: number, sort: number, rank_list: unknown[]) => ({ id, sort, rank_list })
  // Thirty words make one card long, so a card that moves behind it moves far, and its tab could
  // leave the screen.
  const words = Array.from({ length: 30 }, (_, place) => `热词${place}`)
  const data = [ranking(1, 1, []), ranking(7, 2, words), ranking(8, 3, []), ranking(2, 4, [])]
  sandbox.next({ path: '/commonapi/rank/RankList', body: { code: 200, msg: 'ok', data } })
  await openCommunity('packageA/ranking/index')
  const titles = page.getByRole('heading', { level: 2 })
  await expect(titles).toHaveText(['热评榜', '热搜榜', '积分榜'])

  await page.getByRole('tab', { name: '视频' }).tap()
  await expect(titles).toHaveText(['热搜榜', '积分榜', '热评榜'])
  await expect(page.getByRole('tab', { name: '视频' })).toBeInViewport()
})

test('a member who is followed from the ranking has one more follower there', async ({
  page,
  openCommunity,
}) => {
  await openCommunity('packageA/ranking/popular')
  await pane(page).getByRole('button', { name: '4. 胡杨 30 粉丝' }).tap()
  // exact is needed because 关注 is also part of 已关注.
  await page.getByRole('button', { name: '关注', exact: true }).tap()
  await expect(page.getByRole('button', { name: '已关注', exact: true })).toBeVisible()
  await goBack(page)
  // The place is left out, since one more follower may move the row.
  await expect(pane(page).getByRole('button', { name: '胡杨 31 粉丝' })).toBeVisible()
})

test('the end of a long ranking brings its next part and leaves the reader in place', async ({
  page,
  openCommunity,
}) => {
  // Counts on across requests: the first answer holds topics 1 to 18, the second 19 to 36.
  let id = 0
  await page.route(/TopicRankList/, (route) => {
    const data = Array.from({ length: 18 }, () => ({ id: ++id, title: `话题 ${id}` }))
    return route.fulfill({ json: { code: 200, msg: 'ok', data } })
  })
  await openCommunity('packageA/ranking/topic')
  await atRest(page)
  // The title is fixed here at the highest id so far and doesn't follow id when the next part
  // raises it, so the page must be at rest first.
  const last = page.getByText(`#话题 ${id}#`)
  const next = page.waitForResponse(/TopicRankList/)
  await page.locator('.scroll-area').evaluate((area) => area.scrollTo(0, area.scrollHeight))
  await next
  await atRest(page)
  await expect(last).toBeInViewport()
})
