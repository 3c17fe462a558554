/*
 * Uses the page of a post, question or activity as members, authors and guests do: commenting,
 * replying, reporting, deleting, paying, tipping and logging in. The tests tap in the page while
 * they read or change the same post in the sandbox world, which lets them play another phone or a
 * moderator. Faults are queued just before the tap whose request should fail or be late. Several
 * tests check that a page which missed an answer, or whose post changed elsewhere, still ends up
 * showing the truth.
 */
import type { Page } from '@playwright/test'
import { boards } from '../sandbox/world/community/boards'
import { ledger, PAY_PASSWORD } from '../sandbox/world/community/ledger'
import { members } from '../sandbox/world/community/members'
import { posts } from '../sandbox/world/community/posts'
import { SAMPLE } from '../sandbox/world/community/samplePosts'
import { postbox } from '../sandbox/world/postbox'
import { expect, test } from './fixtures'
import { snap } from './sheets/snap'
import { button, choose, pane } from './steps'

const POST = 'packageA/post-page/post-page'

/**
 * Taps the digits on the page's own keypad. No confirming tap follows, so the callers expect the
 * outcome right after the last digit.
 */
async function typePassword(page: Page, digits: string): Promise<void> {
  for (const digit of digits) await button(page, digit).tap()
}

test('a member comments at the second try, replies in a floor and reports a comment', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity(POST, { query: { id: SAMPLE.crowded, comment: 1 } })
  await page.locator('footer').getByRole('button').first().tap()
  // Two spaces and a tag, to see below that the comment is shown exactly as typed.
  await page.getByRole('textbox').fill('独库公路  <b>北段</b>')
  await button(page, '提及').tap()
  await page.getByRole('checkbox', { name: '南山南' }).check()
  await button(page, '确定').tap()
  await button(page, '表情').tap()
  await button(page, /^\[/).first().tap()
  await snap(page, 'writing')

  sandbox.next({ path: '/agapi/com/postAdd', fault: 'refused' })
  await button(page, '发送').tap()
  await expect(page.getByText('系统繁忙，请稍后再试')).toBeVisible()
  // Sent again without typing anew, so text, mention and emoji must have survived the refusal.
  await button(page, '发送').tap()
  // getByText treats both spaces as one, so it finds the comment either way. The pattern then asks
  // for two in the rendered text, which fails if the page collapses them.
  await expect(pane(page).getByText('独库公路 <b>北段</b>')).toHaveText(/独库公路 {2}<b>/, {
    useInnerText: true,
  })
  await expect(pane(page).getByRole('button', { name: '@南山南' })).toBeVisible()
  await expect(button(page, '评论 512')).toBeVisible()
  await pane(page).getByAltText('[Kiss]').first().tap()
  await expect(page.getByRole('dialog').locator('img[src*="/emoji/emoji/"]')).toBeVisible()
  await page.goBack()

  await pane(page).getByRole('button', { name: '全部11条评论' }).tap()
  const floor = page.getByRole('dialog', { name: '评论详情' })
  await floor.getByRole('button', { name: /^回复：/ }).tap()
  // 298 characters leave room for two, but an emoji counts with its bracketed name: [Kiss] has 6,
  // which makes 304. It must be refused as a whole, leaving the text uncut.
  const fullText = '路'.repeat(298)
  await page.getByRole('textbox').fill(fullText)
  await button(page, '表情').tap()
  await button(page, /^\[/).first().tap()
  await expect(page.getByText('评论最多输入300字')).toBeVisible()
  await expect(page.getByRole('textbox')).toHaveValue(fullText)
  await page.getByRole('textbox').fill('明年同去')
  await button(page, '发送').tap()
  await expect(page.getByRole('textbox')).toBeHidden()
  await snap(page, 'floor')
  await page.goBack()
  // 11 became 12 through the one reply that was sent; the refused emoji sent nothing.
  await expect(pane(page).getByRole('button', { name: '全部12条评论' })).toBeVisible()

  // In another order the list has its own copies of the comments, and a like must reach both lists.
  await pane(page).getByRole('button', { name: '热门' }).tap()
  await button(page, '最新').tap()
  await pane(page).getByRole('button', { name: '点赞 88' }).tap()
  await page.getByRole('tab', { name: '正文' }).tap()
  // Attached is enough, as the comment may lie far below the text of the post.
  await expect(pane(page).getByRole('button', { name: '点赞 89' })).toBeAttached()
  await page.getByRole('tab', { name: '评论', exact: true }).tap()

  // Whether the member is a moderator stays unknown here, and reporting has to work all the same.
  sandbox.next({ path: '/agapi/com/isForumAdmin', fault: 'refused' })
  await pane(page).getByRole('button', { name: '更多' }).nth(1).tap()
  await button(page, '举报').tap()
  await button(page, '垃圾广告').tap()
  // Closes the comments in the world while the report is being written, so the post's page can't
  // know of it yet.
  posts(sandbox.world).byId(SAMPLE.crowded)!.takesComments = false
  await button(page, '提交').tap()
  await expect(page.getByText('举报成功，我们会尽快处理')).toBeVisible()
  // Back on the post, it shows what changed meanwhile.
  await expect(page.locator('footer').getByText('评论已关闭')).toBeVisible()
  await pane(page).getByRole('button', { name: '回复', exact: true }).first().tap()
  // One is the note in the footer, the other the message that answers the tap.
  await expect(page.getByText('评论已关闭')).toHaveCount(2)
})

test('an emoji comes into view at the end of a long comment', async ({ page, openCommunity }) => {
  await openCommunity(POST, { query: { id: SAMPLE.article } })
  await button(page, '我有话要说...').tap()
  const comment = page.getByRole('textbox')
  await comment.fill('一\n'.repeat(20))
  // Scrolls back to the start, so the end, where the emoji goes, is out of view beforehand.
  await comment.evaluate((field) => (field.scrollTop = 0))
  await button(page, '表情').tap()
  await button(page, /^\[/).first().tap()
  // What remains below the visible part: 0 at the very end. Less than 2 allows for fractions of a
  // pixel.
  await expect
    .poll(() => comment.evaluate((field) => field.scrollHeight - field.scrollTop - field.clientHeight))
    .toBeLessThan(2)
})

test('a report doesn’t say whose an anonymous post is, although the back-end does', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const author = members(sandbox.world).all.at(-1)!
  // Lets the sandbox answer and then adds a real member's uid to the anonymous post, so the page
  // holds what it must not show.
  await page.route('**/agapi/com/threadInfo?*', async (route) => {
    const response = await route.fetch()
    const body = await response.json()
    body.data.user.uid = author.uid
    await route.fulfill({ response, json: body })
  })
  await openCommunity(POST, { query: { id: SAMPLE.anonymous } })
  await button(page, '更多').first().tap()
  await choose(page, '举报')
  await expect(page.getByRole('heading', { name: '举报@匿名的内容' })).toBeVisible()
  // Looks for the nickname on the whole page and not just in the heading.
  await expect(page.getByText(author.nickname)).toHaveCount(0)
})

test('a reply to a comment on an activity shows under it', async ({ page, openCommunity }) => {
  await openCommunity(POST, { query: { activityId: 32, comment: 1 } })
  // A comment with no replies yet, so the new one is the first in its floor.
  await pane(page).getByRole('button', { name: '查看回复 0' }).first().tap()
  const floor = page.getByRole('dialog', { name: '评论详情' })
  await floor.getByRole('button', { name: /^回复：/ }).tap()
  await page.getByRole('textbox').fill('山下集合')
  await button(page, '发送').tap()
  await expect(floor.getByText('山下集合')).toBeVisible()
  await page.goBack()
  // The list under the floor has to show the reply too, without being loaded by hand.
  await expect(pane(page).getByText('山下集合')).toBeVisible()
})

test('a comment that is written beside the details of an activity shows', async ({ page, openCommunity }) => {
  await openCommunity(POST, { query: { activityId: 32 } })
  // Opened without comment: 1, the page shows the details. After sending, it has to move on its
  // own until the comment is in the viewport.
  await page.locator('footer').getByRole('button', { name: '评论', exact: true }).tap()
  await page.getByRole('textbox').fill('我带咖啡')
  await button(page, '发送').tap()
  await expect(pane(page).getByText('我带咖啡')).toBeInViewport()
})

test('the tabs of the comments stay under the finger while another list loads', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity(POST, { query: { activityId: 32 } })
  const count = page.locator('footer').getByRole('button', { name: /^评论 / })
  await count.tap()
  await expect(pane(page).getByRole('tab', { name: '全部评论' })).toHaveAttribute('aria-selected', 'true')

  const tab = pane(page).getByRole('tab', { name: '只看楼主' })
  const place = async () => (await tab.boundingBox())?.y
  async function placeOfComments(id: number) {
    await openCommunity(POST, { query: { id } })
    await count.tap()
    let before: number | undefined
    // The page scrolls there by and by.
    await expect
      .poll(async () => {
        // Gives Infinity until two looks in a row find the same place, so a page still scrolling
        // can't pass. With 400, 90 and 90 the results are Infinity, Infinity and 90, and 90 is
        // returned.
        const last = before
        before = await place()
        return before === last ? before : Infinity
      })
      .toBeLessThan(100)
    return before
  }

  let before = await placeOfComments(SAMPLE.crowded)
  sandbox.next({ path: '/agapi/com/threadReply', fault: 'late', ms: 1000 })
  await tab.tap()
  await expect(pane(page).getByText('晚风练习生')).toBeHidden()
  // Compared while the new list is still on its way: the old comments are gone, and the emptier
  // page must not let the tab slip.
  expect(await place()).toBe(before)

  // Here the other list turns out empty, so the page stays short for good, and the tab must keep
  // its place even then.
  before = await placeOfComments(SAMPLE.article)
  await tab.tap()
  await expect(pane(page).getByText('楼主还没有评论过')).toBeVisible()
  expect(await place()).toBe(before)
})

test('a guest who logs in from the comments is back among them', async ({ page, sandbox, openCommunity }) => {
  // The invitation to follow the author would come in between.
  const storage = { postTime: Date.now() }
  await openCommunity(POST, { query: { id: SAMPLE.crowded }, guest: true, storage })
  await page.getByRole('tab', { name: '评论' }).tap()
  await pane(page).getByText('登录后可仅看楼主').tap()
  await page.getByRole('textbox', { name: '手机号' }).fill('13800000001')
  await button(page, '获取验证码').tap()
  // The countdown shows that the code has been sent; reading the postbox earlier could find
  // nothing.
  await expect(page.getByText(/^5\d秒$/)).toBeVisible()
  await page.getByRole('textbox', { name: '验证码' }).fill(postbox(sandbox.world).sent.at(-1)?.code ?? '')
  await button(page, '登录').tap()
  await button(page, '同意并继续').tap()
  // This tab took the place of the invitation to log in, so the page knows the member without
  // being opened again.
  await expect(pane(page).getByRole('tab', { name: '只看楼主' })).toBeVisible()
  await expect(page.getByRole('tab', { name: '评论', exact: true })).toHaveAttribute('aria-selected', 'true')
})

test('a member deletes a comment while the answer for another is on its way', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const texts = ['山顶见', '明天见']
  await openCommunity(POST, {
    query: { id: SAMPLE.own, comment: 1 },
    // Two comments of the rider's own, since the test deletes both from their menus.
    prepare({ world, rider }) {
      const post = posts(world).byId(SAMPLE.own)!
      for (const text of texts) posts(world).answer(post, members(world).of(rider), { text })
    },
  })
  // Holds back the answer to the first deletion for 3 s, so the second is started while that one
  // is open.
  sandbox.next({ path: '/agapi/com/deleteComment', fault: 'late', ms: 3000 })
  for (const text of texts) {
    const comment = pane(page).getByRole('article').filter({ hasText: text })
    await comment.getByRole('button', { name: '更多', exact: true }).tap()
    await choose(page, '删除')
    // The first 删除 is in the menu, the second confirms it.
    await choose(page, '删除')
    await expect(page.getByRole('dialog')).toBeHidden()
  }
  // Checked after both were started. A late answer that restored an older list would bring one of
  // them back.
  for (const text of texts) await expect(pane(page).getByText(text)).toBeHidden()
})

test('a comment can be answered while it is being pinned', async ({ page, sandbox, openCommunity }) => {
  await openCommunity(POST, {
    query: { id: SAMPLE.own, comment: 1 },
    // Pinning is for moderators, so the rider becomes one in every board, wherever the post
    // belongs.
    prepare: ({ world, rider }) => boards(world).forEach(({ moderators }) => moderators.add(rider.userId)),
  })
  sandbox.next({ path: '/agapi/com/setCommentTop', fault: 'late', ms: 3000 })
  // The second round opens the menu while the pinning still waits for its answer.
  for (const action of ['置顶评论', '回复']) {
    await pane(page).getByRole('button', { name: '更多', exact: true }).first().tap()
    await choose(page, action)
  }
  await expect(page.getByPlaceholder(/^回复/)).toBeVisible()
})

test('what was deleted or closed elsewhere shows once a change to it is refused', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const all = posts(sandbox.world)
  await openCommunity(POST, { query: { id: SAMPLE.own, comment: 1 } })
  await page.locator('footer').getByRole('button').first().tap()
  await page.getByRole('textbox').fill('山顶见')
  await button(page, '发送').tap()
  await expect(pane(page).getByText('山顶见')).toBeVisible()

  // Removes the comment in the world alone; the page goes on showing it until its own deletion is
  // refused.
  all.removeComment(all.byId(SAMPLE.own)!.comments.find(({ text }) => text === '山顶见')!)
  await pane(page).getByRole('button', { name: '更多', exact: true }).first().tap()
  await choose(page, '删除')
  await choose(page, '删除')
  await expect(page.getByText('评论不存在')).toBeVisible()
  await expect(pane(page).getByText('山顶见')).toBeHidden()

  await page.locator('footer').getByRole('button').first().tap()
  await page.getByRole('textbox').fill('明天见')
  // Closed after the text was written and before it is sent, so the page learns of it from the
  // refusal.
  all.byId(SAMPLE.own)!.takesComments = false
  await button(page, '发送').tap()
  await expect(page.locator('footer').getByText('评论已关闭')).toBeVisible()
})

test('a member pays to read a post, tips its author and makes a poster', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity(POST, { query: { id: SAMPLE.paidInMoney } })
  // The author's account and not the reader's: the test follows the money to the one who earns it.
  const author = ledger(sandbox.world).of(posts(sandbox.world).byId(SAMPLE.paidInMoney)!.author.uid)
  const [money, tokens] = [author.balance('money'), author.balance('token')]

  await button(page, '支付 ¥6 解锁全部付费内容').tap()
  await page.getByText('余额支付').tap()
  await snap(page, 'channels')
  await button(page, '确认支付').tap()
  await typePassword(page, '111111')
  await expect(page.getByText(/密码.*(错误|不正确)/)).toBeVisible()
  await snap(page, 'password')
  // Typed straight after the wrong one, so the entry must have emptied itself and stayed open.
  await typePassword(page, PAY_PASSWORD)
  await expect(page.getByText(/热水也最稳/)).toBeVisible()

  await button(page, '打赏').tap()
  await snap(page, 'kinds')
  await page
    .getByRole('button', { name: /余额：/ })
    .first()
    .tap()
  await page.getByRole('dialog').getByRole('button', { name: /^5 / }).tap()
  await snap(page, 'presets')
  await button(page, '确定').tap()
  await button(page, '确认支付').tap()
  await typePassword(page, PAY_PASSWORD)
  // Polled, since nothing on the page was awaited after the last digit. The ¥6 for reading give
  // 600 of money, and the tip of 5 gives 500 tokens, both in hundredths.
  await expect
    .poll(() => [author.balance('money'), author.balance('token')])
    .toEqual([money + 600, tokens + 500])

  await button(page, '更多').first().tap()
  await button(page, '长图海报').tap()
  // The button can be used once the poster is drawn, so this also waits for the picture.
  await expect(button(page, '保存图片到手机')).toBeEnabled()
  await snap(page, 'poster')
})

test('an asker accepts an answer, and an onlooker pays for answers', async ({
  page,
  secondPage,
  sandbox,
  openCommunity,
}) => {
  const question = posts(sandbox.world).byId(SAMPLE.ownQuestion)!
  // An answer by somebody else, as the asker may have written in the thread too.
  const answer = question.comments.find(({ author }) => author !== question.author)!
  // As from the message about the answer, which then comes first.
  await openCommunity(POST, { query: { id: question.id, comment: 1, comment_id: answer.id } })
  await expect(pane(page).getByRole('article').first()).toContainText(answer.text)
  await pane(page).getByRole('button', { name: '更多' }).first().tap()
  // The answer is accepted, but the page gets an unreadable reply and has to find out for itself
  // how the matter stands.
  sandbox.next({ path: '/agapi/answer/acceptAnswer', fault: 'malformed' })
  await button(page, '采纳').tap()
  await expect(page.getByText('问题已解决')).toBeAttached()
  await expect(pane(page).getByRole('article').first()).toContainText('已采纳')

  await openCommunity(POST, {
    page: secondPage,
    account: '13800000002',
    query: { id: SAMPLE.paidAnswers, comment: 1 },
  })
  await expect(secondPage.getByRole('article')).toHaveCount(0)
  await pane(secondPage).getByRole('button', { name: '我要围观' }).tap()
  await button(secondPage, '确认支付').tap()
  // 追答 appears with the answers, so the payment has opened them without a new visit.
  await expect(pane(secondPage).getByRole('button', { name: '追答' }).first()).toBeVisible()
})

test('comments that failed load at the next visit, also when the post itself fails', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  sandbox.next({ path: '/agapi/com/threadReply', fault: 'malformed' })
  await openCommunity(POST, { query: { id: SAMPLE.article } })
  // Attached and not visible, as the page opens at the post and the comments lie out of sight.
  await expect(pane(page).getByText('加载失败')).toBeAttached()
  await page.goBack()
  await expect(page).not.toHaveURL(new RegExp(POST))

  sandbox.next({ path: '/agapi/com/threadInfo', fault: 'malformed' })
  // Opens the post inside the running app and not by loading an address, so anything kept from the
  // failed visit is still there. This time the post fails, and the comments must load regardless.
  await page.evaluate((url) => window.__phone?.pages.show(url), `${POST}?id=${SAMPLE.article}&comment=1`)
  await expect(page.getByText('网络繁忙')).toBeVisible()
  await expect(pane(page).getByRole('article').first()).toBeVisible()
})

test('a post that is closed to the member leads to the page that says so', async ({
  page,
  openCommunity,
}) => {
  await openCommunity(POST, { query: { id: SAMPLE.private }, leadsTo: 'packageA/post-page/no-power' })
  await expect(page.getByText('抱歉，您暂无该页面访问权限')).toBeVisible()
})

test('a guest can log in to read a members’ post after closing its login', async ({
  page,
  openCommunity,
}) => {
  await openCommunity(POST, { query: { id: SAMPLE.inRestrictedBoard }, guest: true })
  const phoneNumber = page.getByRole('textbox', { name: '手机号' })
  await expect(phoneNumber).toBeVisible()
  // Closes the login without using it. The page must then offer a way to open it again and not
  // stay blank.
  await page.goBack()
  await button(page, '去登录').tap()
  await expect(phoneNumber).toBeVisible()
})

test('the rules of points wait for the settings that hold them', async ({ page, sandbox, openCommunity }) => {
  await openCommunity('packageA/post-page/integral-reason')
  // Queued after the first opening, which would otherwise use it up; the reload is what should
  // meet it.
  sandbox.next({ path: '/agapi/common/getInitConfig', fault: 'late' })
  await page.reload()
  await expect(page.getByRole('progressbar')).toBeVisible()
  await expect(page.getByText('怎样得到积分')).toBeVisible()
})

test('pictures that failed load when the network returns', async ({
  page,
  context,
  openCommunity,
  expectedErrors,
}) => {
  expectedErrors.push(/ERR_INTERNET_DISCONNECTED/)
  await page.route('**/sandbox/pictures/**', (route) => route.abort('internetdisconnected'))
  await openCommunity('packageA/post-page/post-page', { query: { id: 8295 } })
  const portrait = page.getByRole('button', { name: '老周修车铺的名片' }).first().locator('img')
  const illustration = page.locator('.html img').first()
  // Waits for the text first. The two counts of 0 below would also hold on a page that has not
  // loaded yet.
  await expect(page.getByText('清洗、上油、调松紧').first()).toBeVisible()
  await expect(illustration).toHaveCount(0)
  await expect(portrait).toHaveCount(0)

  await context.setOffline(true)
  // Lifted while the phone is offline. When the network returns, the pictures are requested again,
  // and by then nothing may stop them.
  await page.unrouteAll()
  await context.setOffline(false)
  await expect(illustration).toBeVisible()
  await expect(portrait).toBeVisible()
  // An image that failed has a natural width of 0 even when its box is visible, so this proves
  // that the picture arrived.
  await expect(illustration).not.toHaveJSProperty('naturalWidth', 0)
})

test.describe('inside WeChat', () => {
  test.use({ userAgent: 'Mozilla/5.0 (Linux; Android 14) Mobile MicroMessenger/8.0' })

  test('a shared post opens in the app, and leads to the store only without the app', async ({
    page,
    openCommunity,
  }) => {
    await openCommunity(POST, { query: { id: SAMPLE.anonymous, h5guide: 1 } })
    // Matches the tag once its element is registered; a tap before that would do nothing.
    const tag = page.locator('wx-open-launch-app:defined')
    // Set before the tap, as the dialog opens during it, and for one dialog, as the next tap needs
    // the other reply. Accepted, the app opens and the page stays; dismissed, the page goes on to
    // the store.
    page.once('dialog', (dialog) => dialog.accept())
    await tag.tap()
    // Leaving the page would begin at once.
    await expect(button(page, '打开')).toBeVisible()

    page.once('dialog', (dialog) => dialog.dismiss())
    await tag.tap()
    await expect(page).toHaveURL(/\/store\/app\?id=/)
  })
})
