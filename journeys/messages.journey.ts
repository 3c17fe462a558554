/*
 * Browser journeys through comments, mentions, chats and robot subscriptions, run against a
 * sandbox whose world the tests read and change directly. A journey opens a route with
 * openCommunity, works the page by its visible labels, and then checks the page, the sandbox's
 * state or both. Failures are staged on two sides: page.route aborts requests in the browser,
 * while sandbox.next has the sandbox refuse one. Where the order of answers matters, hold keeps a
 * request back until the function it returned is called. A test that cuts the network first pushes
 * a pattern for the resulting error to expectedErrors.
 */
import { devices, type Page } from '@playwright/test'
import type { Scene } from '../sandbox/examples'
import { members } from '../sandbox/world/community/members'
import { posts } from '../sandbox/world/community/posts'
import { subscriptions } from '../sandbox/world/community/robots'
import { SAMPLE } from '../sandbox/world/community/samplePosts'
import { expect, test } from './fixtures'
import { topPage } from './openPage'
import { snap } from './sheets/snap'
import { button, choose, expectPage, hold, tap } from './steps'

const TAB = 'pages/message-page/index'
const SECOND = '13800000002'
/**
 * One constant for both calls, because page.unroute removes a handler only if it is given the
 * pattern the handler was registered with.
 */
const COUNTS = '**/Commessage/getIndexMessageInfo*'

/**
 * fill replaces whatever the box held, so a restored draft would be lost here. Locators are
 * strict: the call fails if the page shows more than one text box.
 */
async function write(page: Page, text: string): Promise<void> {
  await page.getByRole('textbox').fill(text)
  await button(page, '发送').tap()
}

test('a comment reaches the author, who replies at the second try and accepts an invitation', async ({
  page,
  secondPage,
  sandbox,
  phone,
  openCommunity,
  expectedErrors,
}) => {
  // route.abort() without an argument makes the request fail as net::ERR_FAILED, so the pattern
  // has to be in place before the first abort.
  expectedErrors.push(/ERR_FAILED/)
  const query = { id: SAMPLE.own, comment: 1 }
  await openCommunity('packageA/post-page/post-page', { page: secondPage, account: SECOND, query })
  await secondPage.locator('footer').getByRole('button').first().tap()
  // The tags are typed as plain characters. The card is later found by the literal <b>, which its
  // text would not contain if the page rendered the comment as markup.
  await write(secondPage, '<b>下次</b>带上我')
  await expect(secondPage.getByText('评论成功')).toBeVisible()

  // Set before the page opens, so that the first counts are already missing and the entry has to
  // show -- instead of a number.
  await page.route(COUNTS, (route) => route.abort())
  await openCommunity(TAB)
  await expect(button(page, /^评论/)).toContainText('--')
  await page.unroute(COUNTS)
  // The counts can be reached again by now, and the change of network is the only event staged
  // before the unread comment is expected to appear.
  await phone(({ state }) => (state.network = 'wifi'))
  await button(page, /^评论.*周末骑士.*未读$/).tap()
  const card = page.getByRole('article').filter({ hasText: '<b>下次</b>带上我' })
  await card.getByRole('button', { name: '回复' }).tap()
  // Meets only the first sending. The later tap on 发送 goes through with the same text, since
  // nothing is typed in between.
  sandbox.next({ path: '/agapi/com/postAdd', fault: 'refused' })
  await write(page, '周六见')
  await expect(page.getByText('系统繁忙，请稍后再试')).toBeVisible()
  await button(page, '发送').tap()
  await expect(page.getByRole('textbox')).toBeHidden()
  // For arrays toMatchObject compares the length too, so a reply stored by the refused try as well
  // would fail here.
  expect(posts(sandbox.world).byId(SAMPLE.own)?.comments[0]?.replies).toMatchObject([
    { text: '周六见', to: { nickname: '周末骑士' } },
  ])

  await page.goBack()
  // Ends in the comment's own words, where the earlier pattern ended in 未读: it matches only once
  // the entry has lost its unread mark.
  await expect(button(page, /^评论.*带上我$/)).toBeVisible()
  await button(page, /^系统通知/).tap()
  await button(page, '同意').tap()
  await expect(page.getByText('已同意')).toBeVisible()

  await page.goBack()
  await button(page, '清空未读').tap()
  // Aborted between the question and its answer, so the unread marks have to vanish without fresh
  // counts.
  await page.route(COUNTS, (route) => route.abort())
  await button(page, '确定').tap()
  await expect(page.getByRole('img', { name: '未读' })).toHaveCount(0)
})

test('the mentions of the last visit don’t pass for the newest while those can’t be loaded', async ({
  page,
  phone,
  openCommunity,
  expectedErrors,
}) => {
  expectedErrors.push(/ERR_FAILED/)
  const MENTIONS = '**/Commessage/messageAt*'
  // Goes through the running app instead of a second openCommunity, so that the second visit can
  // meet what the first one left behind.
  const openMentions = () => page.evaluate((url) => window.__phone?.pages.show(url), 'user/message/at-my')
  await openCommunity('user/message/at-my')
  await expect(page.getByRole('article').first()).toBeVisible()
  await page.goBack()

  await page.route(MENTIONS, (route) => route.abort())
  await openMentions()
  // Both checks belong together: the mentions of the last visit may stay on show, but only along
  // with a notice about the network.
  await expect(page.getByText('网络')).toBeVisible()
  await expect(page.getByRole('article').first()).toBeVisible()
  await page.unroute(MENTIONS)
  // Starts listening before the network changes, as an answer that came earlier would be missed.
  // Awaiting it on this line would hang, because the request is expected only after the change.
  const isAskedAgain = page.waitForResponse(MENTIONS)
  await phone(({ state }) => (state.network = 'wifi'))
  await isAskedAgain
})

test("official messages show while the site's configuration can't be loaded", async ({
  page,
  openCommunity,
  expectedErrors,
}) => {
  expectedErrors.push(/ERR_FAILED/)
  await page.route('**/getInitConfig*', (route) => route.abort())
  await openCommunity('user/message/push-message')
  await expect(page.getByText('冬季免费检测本周开始')).toBeVisible()
})

test('a reply typed for one member waits for them, and never goes to another who answered the same comment', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const { world } = sandbox
  const post = posts(world).byId(SAMPLE.own)!
  const comment = posts(world).answer(post, post.author, { text: '周六几点？' })
  // Both replies hang under the same comment, so a draft kept by comment alone would turn up in
  // the answer to the wrong member. The uid in each text is what replyTo finds the card by.
  for (const uid of ['100201', '100202'])
    posts(world).answer(post, members(world).byId(uid)!, { text: `${uid} 八点` }, comment)
  const replyTo = (uid: string) =>
    page
      .getByRole('article')
      .filter({ hasText: `${uid} 八点` })
      .getByRole('button', { name: '回复' })
      .tap()

  await openCommunity('user/message/comments')
  await replyTo('100201')
  await page.getByRole('textbox').fill('到我家楼下等')
  // The text has not been sent yet, so it can come back only if it was kept somewhere that
  // outlives the page's memory.
  await page.reload()
  await replyTo('100202')
  await expect(page.getByRole('textbox')).toHaveValue('')
  await write(page, '老地方见')
  await expect(page.getByRole('textbox')).toBeHidden()
  await replyTo('100201')
  await expect(page.getByRole('textbox')).toHaveValue('到我家楼下等')
  await button(page, '发送').tap()
  await expect(page.getByRole('textbox')).toBeHidden()
  // The first two replies were put into the world above. What follows them was sent through the
  // page, in the order of sending: 100202 comes first, although its text was typed second.
  expect(comment.replies.slice(2)).toMatchObject([
    { text: '老地方见', to: { uid: '100202' } },
    { text: '到我家楼下等', to: { uid: '100201' } },
  ])
})

test("a comment that is deleted on its post's page leaves the list of those sent", async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const post = posts(sandbox.world).byId(SAMPLE.own)!
  posts(sandbox.world).answer(post, post.author, { text: '周六几点？' })
  // Looked up anew at each use: it first means the card in the list, then the comment on the
  // post's page, and finally shows that the list has none left.
  const comment = page.getByRole('article').filter({ hasText: '周六几点？' })

  await openCommunity('user/message/comments')
  await page.getByRole('tab', { name: '发出的' }).tap()
  await comment.getByText('周六几点？').tap()
  await comment.last().getByRole('button', { name: '更多' }).tap()
  await tap(page, '删除')
  // The label serves twice, first for the entry behind 更多 and then as the answer to the question
  // 删除这条评论.
  await tap(page, '删除')
  await expect(page.getByText('删除这条评论')).toBeHidden()
  await page.goBack()
  // A list that is still loading has no such comment either. The count of zero means something
  // only after another article is visible.
  await expect(page.getByRole('article').first()).toBeVisible()
  await expect(comment).toHaveCount(0)
})

test('the messages of a member who is blocked on their card leave the list below', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const { world } = sandbox
  const post = posts(world).byId(SAMPLE.own)!
  // The second writer stays unblocked. Their message shows at the end that the list is loaded,
  // before the absence of the first one's is checked.
  for (const uid of ['100201', '100202'])
    posts(world).answer(post, members(world).byId(uid)!, { text: `${uid} 八点` })
  const from = (uid: string) => page.getByRole('article').filter({ hasText: `${uid} 八点` })

  await openCommunity('user/message/comments')
  await from('100201').getByRole('button', { name: '周末骑士' }).first().tap()
  await expect(page.getByRole('heading', { name: '周末骑士' })).toBeVisible()
  // The list is still open below the card, so the search for 更多 is limited to the page on top.
  await topPage(page).getByRole('button', { name: '更多' }).first().tap()
  // Leads only to the warning; the second 拉黑 confirms it.
  await choose(page, '拉黑')
  await expect(page.getByText(/后，你不会再收到对方的消息/)).toBeVisible()
  await choose(page, '拉黑')
  await expect(page.getByText('已加入黑名单')).toBeVisible()
  await page.goBack()
  await expect(from('100202')).toBeVisible()
  await expect(from('100201')).toHaveCount(0)
})

test('two members chat, and one goes offline on the way', async ({
  page,
  secondPage,
  openCommunity,
  expectedErrors,
}) => {
  expectedErrors.push(/ERR_INTERNET_DISCONNECTED/)
  // Keeps the history back until the first message stands in the log. The late answer then meets a
  // chat that already has a line of its own, which it must not wipe out.
  const load = await hold(page, 'agapi/im/getHistory')
  await openCommunity('packageA/im/chat', { query: { id: 'im100201', uid: 100201, uname: '周末骑士' } })
  await page.getByRole('textbox').fill('明早出发')
  await button(page, '表情').tap()
  await button(page, '[Kiss]').tap()
  await button(page, '发送').tap()
  await expect(page.getByRole('log').getByText('明早出发')).toBeVisible()
  load()
  const chooser = page.waitForEvent('filechooser')
  await button(page, '发送图片').tap()
  await (await chooser).setFiles('sandbox/outside/dashcam/clip-0.jpg')
  await expect(button(page, '[图片]')).toBeVisible()
  // The second member opens their list only after the picture has left, so that it can be the
  // latest line there.
  await expect(page.getByRole('img', { name: '发送中' })).toHaveCount(0)

  await openCommunity('packageA/im/index', { page: secondPage, account: SECOND })
  // The 2 counts what was sent above: the text and its emoji went out as one message, the picture
  // as the other.
  await button(secondPage, /山野的风.*\[图片\] 2$/).tap()
  await expect(secondPage.getByRole('log').getByRole('img', { name: '[Kiss]' })).toBeVisible()

  await secondPage.context().setOffline(true)
  await write(secondPage, '六点半见')
  await expect(button(secondPage, /^发送失败/)).toBeVisible()
  await snap(secondPage, 'not sent')
  await secondPage.context().setOffline(false)
  await button(secondPage, /^发送失败/).tap()
  await button(secondPage, '重新发送').tap()
  // Exactly one: the failed try and the repeated one together must not reach the partner twice.
  await expect(page.getByText('六点半见')).toHaveCount(1)
  await snap(page, 'chatting')

  // While this request is held, the list still ends in the older 六点半见, and the chat, once entered
  // again, has to show the new message as being sent.
  const send = await hold(secondPage, 'agapi/im/send')
  await write(secondPage, '带上雨衣')
  await secondPage.goBack()
  await button(secondPage, /山野的风.*六点半见$/).tap()
  await expect(secondPage.getByRole('img', { name: '发送中' })).toBeVisible()
  await secondPage.goBack()
  await expect(button(secondPage, /山野的风.*六点半见$/)).toBeVisible()
  send()
  // Sooner than the list asks for itself.
  await expect(button(secondPage, /山野的风.*带上雨衣$/)).toBeVisible({ timeout: 6000 })
})

test.describe('on an Android phone, whose keyboard composes every word', () => {
  // Takes over only the user agent, not the screen size or the other settings of that device.
  test.use({ userAgent: devices['Pixel 7'].userAgent })

  test('a message is sent whole, and only once', async ({ page, openCommunity }) => {
    await openCommunity('packageA/im/chat', { query: { id: 'im100201', uid: 100201, uname: '周末骑士' } })
    const field = page.getByRole('textbox')
    await field.tap()
    // fill would set the value without any composition. The DevTools protocol, which needs
    // Chromium, leaves the word uncommitted, with the cursor behind its 8 letters, so that 发送 is
    // tapped in the middle of composing.
    const keyboard = await page.context().newCDPSession(page)
    await keyboard.send('Input.imeSetComposition', { text: 'Tomorrow', selectionStart: 8, selectionEnd: 8 })
    await button(page, '发送').tap()
    await expect(page.getByRole('log').getByText('Tomorrow', { exact: true })).toBeVisible()
    await expect(field).toHaveValue('')
    // On a phone the keyboard closes when its field loses the focus, so the focus has to survive
    // the tap on 发送.
    await expect(field).toBeFocused()
  })

  test('the keyboard takes the place of the emoji', async ({ page, openCommunity }) => {
    await openCommunity('packageA/im/chat', { query: { id: 'im100201', uid: 100201, uname: '周末骑士' } })
    await button(page, '表情').tap()
    await expect(button(page, '[Kiss]')).toBeVisible()
    await page.getByRole('textbox').tap()
    // The smaller viewport plays the open keyboard: of the full 812 pixels it takes 312 and leaves
    // 500.
    await page.setViewportSize({ width: 375, height: 500 })
    await expect(button(page, '[Kiss]')).toBeHidden()

    await button(page, '表情').tap()
    // The keyboard is still on its way down.
    await page.setViewportSize({ width: 375, height: 600 })
    // The height grows in two steps after the tap, from 500 to 600 and then to 812. The emoji must
    // outlast both, though at 600 the page is still shorter than in full.
    await page.setViewportSize({ width: 375, height: 812 })
    await expect(button(page, '[Kiss]')).toBeVisible()
  })
})

test('a member subscribes a group robot to a channel, and deletes the subscription', async ({
  page,
  openCommunity,
}) => {
  await openCommunity('user/webhook/list', { account: SECOND })
  await button(page, '添加').tap()
  await page.getByPlaceholder('请输入名称').fill('摩旅群')
  await button(page, '频道更新消息').tap()
  await page.getByRole('checkbox', { name: '摩旅' }).check()
  await page.goBack()
  // Describes where the field is rather than holding the element, so it also works after the form
  // has been left and opened again.
  const address = page.getByRole('group', { name: '飞书' }).getByPlaceholder('请输入webhook地址')
  await address.fill('robot')
  await button(page, '保存').tap()
  await expect(page.getByText('webhook地址格式不正确')).toBeVisible()
  await address.fill('https://robot.example.com/touring')
  // Held while the form is left, so that the list is first seen empty and has to take in the
  // subscription once save() lets the request go.
  const save = await hold(page, 'agapi/webhook/edit')
  await button(page, '保存').tap()
  await page.goBack()
  await expect(page.getByText('暂无消息推送')).toBeVisible()
  save()

  await button(page, '摩旅群').tap()
  await expect(address).toHaveValue('https://robot.example.com/touring')
  await expect(button(page, '删除摩旅')).toBeVisible()
  await page.goBack()
  // Without the hold, the progress bar could be gone before it is looked for.
  const removal = await hold(page, 'agapi/webhook/delete')
  await button(page, '删除摩旅群').tap()
  await button(page, '确定').tap()
  await expect(page.getByRole('progressbar', { name: '加载中' })).toBeVisible()
  removal()
  await expect(page.getByText('暂无消息推送')).toBeVisible()
})

test('a reload among the channels leads back to the subscription, which then takes the choice', async ({
  page,
  openCommunity,
}) => {
  await openCommunity('user/webhook/list')
  await tap(page, '添加')
  await page.getByPlaceholder('请输入名称').fill('摩旅群')
  await button(page, '频道更新消息').tap()
  // The reload has to hit the channels and not the form. What is ticked among the channels belongs
  // to the form that opened them, and a reload takes that form's memory away.
  await expectPage(page, 'user/webhook/channel')
  await page.reload()
  await expect(page.getByPlaceholder('请输入名称')).toHaveValue('摩旅群')
  await button(page, '频道更新消息').tap()
  await page.getByRole('checkbox', { name: '摩旅' }).check()
  await page.goBack()
  await expect(button(page, '删除摩旅')).toBeVisible()
  await tap(page, '保存')
  await expectPage(page, 'user/webhook/list')
})

test('a subscription that was deleted on another device leaves the list', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('user/webhook/list')
  await expect(button(page, '删除早餐局车友群')).toBeVisible()
  // Empties the array in place, behind the back of the open page, which still lists the robot.
  // This relies on subscriptions handing out the world's own array and not a copy.
  subscriptions(sandbox.world).length = 0
  await button(page, '删除早餐局车友群').tap()
  await button(page, '确定').tap()
  await expect(page.getByText('订阅不存在')).toBeVisible()
  await expect(page.getByText('暂无消息推送')).toBeVisible()
})

test('the author of an anonymous post also answers anonymously from the messages', async ({
  page,
  openCommunity,
}) => {
  // One comment serves both routes, since it answers the post and also mentions the rider. The
  // post itself is made anonymous, and it accepts anonymous comments.
  function prepare({ world, rider }: Scene): void {
    const [post, writer] = [posts(world).byId(SAMPLE.own), members(world).byId(200004)]
    if (!post || !writer) return
    Object.assign(post, { isNameless: true, takesNamelessComments: true })
    posts(world).answer(post, writer, {
      text: '问问楼主',
      pictures: [],
      mentions: [members(world).of(rider)],
    })
  }
  for (const route of ['user/message/comments', 'user/message/at-my']) {
    await openCommunity(route, { prepare })
    await button(page, '回复').first().tap()
    await expect(page.getByRole('checkbox', { name: '匿名评论' })).toBeChecked()
  }
})
