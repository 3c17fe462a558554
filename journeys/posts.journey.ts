/*
 * Plays the community's post lists in a browser and reads the sandbox's world beside them, so that
 * a tap is checked both on the page and in what was stored. Faults are queued by path just before
 * the step whose request should meet them. The menus of a post are reached through its row, found
 * by a piece of its text. The tests of the favourites start from a world that is filled before the
 * page opens.
 */
import type { Page } from '@playwright/test'
import type { Scene } from '../sandbox/examples'
import { ledger, toCents } from '../sandbox/world/community/ledger'
import { members } from '../sandbox/world/community/members'
import { mutes, rewards } from '../sandbox/world/community/measures'
import { posts } from '../sandbox/world/community/posts'
import { SAMPLE } from '../sandbox/world/community/samplePosts'
import { expect, test } from './fixtures'
import { atRest } from './rest'
import { snap } from './sheets/snap'
import { choose, expectPage, pane, swipe } from './steps'

/**
 * Matches any article containing the text, so a piece must be picked that occurs in one post: a
 * tap on several matches fails.
 */
const row = (page: Page, text: string) => page.getByRole('article').filter({ hasText: text })

/** Taps a button of the topmost sheet. */

async function manage(page: Page, text: string, ...choices: string[]): Promise<void> {
  // A sheet that is still closing would be counted by the loop below as the new one.
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await row(page, text).getByRole('button', { name: '更多' }).tap()
  for (const name of choices) {
    // Exactly one dialog means that the previous sheet has gone and the next one is there. Without
    // choices the loop is skipped, and the menu stays open for the caller.
    await expect(page.getByRole('dialog')).toHaveCount(1)
    await choose(page, name)
  }
}

/** The list draws only the rows near the screen. */
async function scrollTo(page: Page, text: string): Promise<void> {
  // Each try scrolls 400 pixels down and looks for 100 ms, again and again without a pause for up
  // to 20 seconds. It never scrolls up, so the row has to lie further down.
  await expect(async () => {
    await page
      .locator('.scroller')
      .last()
      .evaluate((scroller) => scroller.scrollBy(0, 400))
    await expect(row(page, text)).toBeInViewport({ timeout: 100 })
  }).toPass({ intervals: [0], timeout: 20_000 })
}

test('a moderator likes, pins, rewards and mutes', async ({ page, sandbox, openCommunity }) => {
  const title = '环千岛湖'
  const post = posts(sandbox.world).byId(SAMPLE.article)
  await openCommunity('gallery/posts')

  const like = row(page, title).getByRole('button', { name: /^点赞/ })
  // Meets the first tap only. The button must stay unpressed after it, and the second tap must
  // succeed.
  sandbox.next({ path: '/agapi/common/doSupport', fault: 'refused' })
  await like.tap()
  await expect(page.getByText('系统繁忙，请稍后再试')).toBeVisible()
  await expect(like).toHaveAttribute('aria-pressed', 'false')
  await like.tap()
  await expect(page.getByText('点赞成功')).toBeVisible()

  await manage(page, title)
  await expect(page.getByRole('group', { name: '版务管理' })).toBeVisible()
  await snap(page, 'sheet of a moderator')
  await choose(page, '首页置顶')
  await choose(page, '3 天')
  await expect(row(page, title).getByText('置顶')).toBeVisible()
  // Measured by the world's clock and not the browser's: a pin of 3 days has to end after the
  // world's present time.
  expect(post?.pins.index_top).toBeGreaterThan(sandbox.world.now)

  // A function, so that the balance is read anew after the reward.
  const points = () =>
    ledger(sandbox.world)
      .of(post?.author.uid ?? '')
      .balance('score')
  const pointsBefore = points()
  await manage(page, title, '加精', '加精并奖励积分')
  const rewardReason = page.getByPlaceholder('请输入奖励理由')
  await rewardReason.fill('路况写得细')
  await snap(page, 'reward')
  // Keeps the request under way for a second, in which the field is typed into once more. The
  // extra character must be ignored, or the field would show another reason than the one sent.
  sandbox.next({ path: '/agapi/com/management', fault: 'late', ms: 1000 })
  await choose(page, '确定')
  await rewardReason.pressSequentially('！')
  await expect(rewardReason).toHaveValue('路况写得细')
  // Polled, since nothing on the page is awaited that tells of the stored reward. The points and
  // the mark are then read at once, so they must be stored by the time the reward is.
  await expect.poll(() => rewards(sandbox.world)[0]).toMatchObject({ points: 10, reason: '路况写得细' })
  expect(points()).toBe(pointsBefore + toCents(10))
  expect(post?.marks.essence).toBe(true)

  await manage(page, title, '禁言', '7 天')
  await page.getByRole('radio', { name: '其他' }).tap()
  await page.getByPlaceholder('请输入禁言理由').fill('连发广告')
  await snap(page, 'mute')
  // After the refusal 确定 is tapped again without new input, so the sheet must stay open and keep
  // the 7 days and the reason.
  sandbox.next({ path: '/agapi/com/prohibit', fault: 'refused' })
  await choose(page, '确定')
  await expect(page.getByText('系统繁忙，请稍后再试')).toBeVisible()
  await choose(page, '确定')
  await expect.poll(() => mutes(sandbox.world)[0]).toMatchObject({ days: 7, reason: '连发广告' })
})

test('an author closes the comments and deletes; one clip plays at a time', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const text = '换了新胎'
  await openCommunity('gallery/posts')

  await manage(page, text, '评论设置', '关闭所有评论')
  // A missing post would give undefined, which is not false, so this also proves that the post is
  // still there.
  await expect.poll(() => posts(sandbox.world).byId(SAMPLE.own)?.takesComments).toBe(false)
  await manage(page, text)
  await expect(page.getByRole('group', { name: '内容管理' })).toBeVisible()
  await snap(page, 'sheet of an author')
  await choose(page, '删除')
  await choose(page, '确定')
  await expect(row(page, text)).toHaveCount(0)
  expect(posts(sandbox.world).byId(SAMPLE.own)).toBeUndefined()

  // The clip is short, and must still be playing when the video starts.
  await page.evaluate(() => {
    // Set on audio elements alone, so the video is not looped. It calls the method of
    // HTMLMediaElement, as calling its own would never end.
    HTMLAudioElement.prototype.play = function () {
      this.loop = true
      return HTMLMediaElement.prototype.play.call(this)
    }
  })
  await scrollTo(page, '调完气门')
  await page.getByRole('button', { name: '播放语音' }).tap()
  const playing = page.getByRole('button', { name: '暂停语音' })
  // 0:00 does not match, so this waits until the clip has really moved on, by 1 to 7 of its 8
  // seconds.
  await expect(playing).toContainText(/0:0[1-7]\/0:08/)

  // It plays on while its row is far out of sight.
  await page
    .locator('.scroller')
    .last()
    .evaluate((scroller) => scroller.scrollTo(0, scroller.scrollHeight))
  await expect(playing).not.toBeInViewport()
  // Finds the button by its 暂停语音 name, so the playing row must have stayed in the page although it
  // was out of sight.
  await playing.scrollIntoViewIfNeeded()

  await page.getByRole('button', { name: '播放视频' }).tap()
  await expect(page.locator('video')).toHaveJSProperty('paused', false)
  await page.getByRole('button', { name: '关闭' }).tap()
  await expect(page.locator('video')).toHaveJSProperty('paused', true)
  // Starting the video has to stop the clip, whose button then offers to play again.
  await expect(row(page, '调完气门').getByRole('button', { name: '播放语音' })).toContainText('/0:08')

  await scrollTo(page, '皖南两日路书')
  // Awaited from before the tap, or a quick download could be missed.
  const saved = page.waitForEvent('download')
  await row(page, '皖南两日路书').getByRole('button', { name: '下载' }).tap()
  expect((await saved).suggestedFilename()).toBe('皖南川藏线路书.pdf')
})

function saveAll({ world, rider }: Scene): void {
  const member = members(world).of(rider)
  // Toggling a post that is already saved would remove it, hence the check.
  for (const { collects } of posts(world).all) if (!collects.has(member)) collects.toggle(member)
}

test('a post that is no longer saved leaves the favourites, and none below it is missed', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('packageA/ucenter-list/page-collect', { prepare: saveAll })
  const unsaved = row(page, '换了把低两公分的坐垫')
  sandbox.next({ path: '/agapi/common/delCollect', fault: 'refused' })
  await manage(page, '换了把低两公分的坐垫', '已收藏')
  await expect(page.getByText('系统繁忙，请稍后再试')).toBeVisible()
  await expect(unsaved).toBeVisible()
  await manage(page, '换了把低两公分的坐垫', '已收藏')
  await expect(page.getByText('已取消收藏')).toBeVisible()
  await expect(unsaved).toHaveCount(0)

  // It was the first of the second page, and is now the last of the first one.
  await expect(async () => {
    // If pages are asked for by number, a removal shifts them: with ten to a page, the 11th post
    // becomes the 10th, and page two then starts at the former 12th.
    await pane(page).getByRole('article').last().scrollIntoViewIfNeeded()
    await expect(row(page, '拍星空和车')).toBeInViewport({ timeout: 100 })
  }).toPass({ intervals: [0], timeout: 20_000 })
})

test('favourites that were loading meanwhile don’t bring back a post that is no longer saved', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const list = '/agapi/user/getMyCollectList'
  await openCommunity('packageA/ucenter-list/page-collect', { prepare: saveAll })
  await row(page, '换了把低两公分的坐垫').tap()
  await expectPage(page, 'packageA/post-page/post-page')
  const pullDown = async () => {
    // The last tap may have scrolled the list a little.
    await pane(page)
      .locator('.scroll-area')
      .evaluate((list) => list.scrollTo(0, 0))
    // Pulls down by 450 pixels, which reloads the list only from its very top.
    await swipe(page, [180, 250], [180, 700])
  }
  // The order matters: going back leaves the post opened above, and the pull then happens on the
  // list itself.
  const reloads = [
    { text: '换了把低两公分的坐垫', reload: () => page.goBack() },
    { text: '环千岛湖一百四十公里', reload: pullDown },
  ]
  for (const { text, reload } of reloads) {
    // The four seconds have to suffice for the removal, so that the answer arrives after it.
    sandbox.next({ path: list, fault: 'late', ms: 4000 })
    const isAsked = page.waitForRequest(`**${list}*`)
    const isLoaded = page.waitForResponse(`**${list}*`)
    await reload()
    await expectPage(page, 'packageA/ucenter-list/page-collect')
    await isAsked
    await manage(page, text, '已收藏')
    await expect(row(page, text)).toHaveCount(0)
    await isLoaded
    // The row was gone before the late answer came. It is looked for again once the list has had
    // time to draw that answer.
    await atRest(page)
    await expect(row(page, text)).toHaveCount(0)
  }
})
