/*
 * Checks the choices around a post, such as board, mentions, topic and settings, when answers fail
 * or come late, pages are reloaded or a second tab is open. A test opens an editor or a picker,
 * taps on to the next page and then looks at what the editor took over. Where the back-end must
 * misbehave or send a special list, sandbox.next is told so before the step that sends the
 * request. What unsent returns is the stored drafts, which shows whether a setting was kept or
 * dropped.
 */
import { boards } from '../sandbox/world/community/boards'
import { posts } from '../sandbox/world/community/posts'
import { SAMPLE } from '../sandbox/world/community/samplePosts'
import { expect, test } from './fixtures'
import { topPage } from './openPage'
import { atRest } from './rest'
import { button, choose, expectPage, expectText, tap } from './steps'
import { unsent } from './writing'

test('a whole board is mentioned also after a failed check, and never one that could not be checked', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const failCheck = () => sandbox.next({ path: '/agapi/com/isForumAdmin', fault: 'refused' })
  const pickBoard = async (board: RegExp, boardClass: string) => {
    // A fault is queued anew for each pick, so the check fails for the first board and again for
    // the second.
    failCheck()
    await tap(page, /^选择版块/)
    await tap(page, board)
    await tap(page, boardClass)
    // The chosen board shows as board and class, and this pattern holds the end of it, as "/综合".
    await expectText(page, new RegExp(`/${boardClass}$`))
    await atRest(page)
  }
  await openCommunity('user/publish/weibo')
  await pickBoard(/^骑行/, '综合')
  // The fault is used up by now, so the check can be repeated and the whole board be offered after
  // all.
  await tap(page, /^提醒谁看/)
  await choose(page, '@「骑行」全体成员')
  await expectText(page, '骑行全体成员')
  await pickBoard(/^改装/, '图文')
  // The mention belonged to 骑行, and nobody knows whether the member may mention all of 改装. So it
  // has to go, and no other takes its place.
  await expect(page.getByText(/全体成员/)).toHaveCount(0)
})

test('colleagues are chosen by the name that their organisation shows', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  sandbox.world.settings.organization_set_data = { organization_show_nickname: 0 }
  // Both names are given, so finding 张野 and not 山野骑士 shows which one the page picked.
  const user = [{ uid: 200_002, nickname: '山野骑士', real_name: '张野' }]
  const body = { code: 200, msg: 'ok', data: { department: [], user } }
  sandbox.next({ path: '/agapi/user/get_user_department', body })
  await openCommunity('user/publish/area-select', { query: { type: 2 } })
  await page.getByRole('checkbox', { name: '张野' }).check()
  await expect(button(page, '移除张野')).toBeVisible()

  const data = [{ ...user[0], is_show_dep: 1 }]
  // This path lists the people directly in data, while the one above has them in data.user. The
  // page must treat both alike.
  sandbox.next({ path: '/agapi/answer/getInviteUser', body: { ...body, data } })
  await openCommunity('packageB/publish/post-invite', { query: { fid: SAMPLE.ownQuestion } })
  await page.getByRole('checkbox', { name: '张野' }).check()
  await expect(button(page, '移除张野')).toBeVisible()
})

test('the application to one board is not covered by that to another', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const [parent, ...others] = boards(sandbox.world).slice(0, 3)
  // Both child boards ask for an application and have no members, so 加入 is offered for each.
  for (const board of others) Object.assign(board, { takesApplications: true, members: new Set() })
  const child_list_three = others.map(({ id, name }) => ({ id, name, type: '1' }))
  const board = { id: parent?.id, name: parent?.name, type: '1', is_follow: 1, child_list_three }
  const body = { code: 200, msg: 'ok', data: { list: [{ id: 1, name: '骑行', child_list: [board] }] } }
  sandbox.next({ path: '/agapi/com/forumSend', body, times: 9 })
  await openCommunity('user/publish/select-third', { query: { type: 1 } })
  // Two faults for one path, for the two applications in turn: the first is answered after 1 s,
  // the second after 2.5 s, when the page of the first board is already open.
  for (const ms of [1000, 2500]) sandbox.next({ path: '/agapi/com/addToForum', fault: 'late', ms })
  await button(page, '加入').first().tap()
  // Both applications go to the same address, so the body tells them apart: the awaited one holds
  // the second board's id.
  const isAnswered = page.waitForResponse(
    (response) =>
      response.url().includes('addToForum') &&
      response.request().postData()?.includes(String(others[1]?.id)) === true,
  )
  await button(page, '加入').last().tap()
  await expectPage(page, 'packageA/forum-detail/normal')
  await isAnswered
  await atRest(page)
  // Checked after the second answer has arrived, which must not replace the board on the page.
  await expectText(page, others[0]?.name ?? '')
})

test('a reload in a picker leads back to the editor, which then takes the choice', async ({
  page,
  openCommunity,
}) => {
  const title = page.getByPlaceholder(/标题/)
  await openCommunity('user/publish/publish')
  await title.fill('独库公路几月开')
  for (const [route, picker] of [
    ['user/publish/user-select', button(page, '提醒谁看')],
    ['user/publish/select-third', page.getByRole('region', { name: '常用版块' }).getByText('更多')],
    ['packageA/publish/select-topic', page.getByRole('region', { name: '热门话题' }).getByText('更多')],
  ] as const) {
    // Each round starts and ends in the editor, and the title typed once has to survive all three
    // reloads.
    await picker.tap()
    await expectPage(page, route)
    await page.reload()
    await expectPage(page, 'user/publish/publish')
    await expect(title).toHaveValue('独库公路几月开')
  }
  await tap(page, '更多设置')
  await tap(page, /^付费设置/)
  // This page lies two above the editor, with the settings in between; the reload must still lead
  // to the editor itself.
  await expectPage(page, 'packageB/tip-set/index')
  await page.reload()
  await expectPage(page, 'user/publish/publish')
  await page.getByRole('region', { name: '热门话题' }).getByText('更多').tap()
  await tap(page, /^#保养小课#/)
  await expectPage(page, 'user/publish/publish')
  await expect(button(page, /保养小课/).first()).toBeVisible()
})

test('nobody is refused whose rights are still loading', async ({ page, sandbox, openCommunity }) => {
  await openCommunity('packageB/publish/publish-select')
  // Queued after the opening, so that the reload meets it. The tap then comes while the rights are
  // unknown, which must not count as a refusal.
  sandbox.next({ path: '/agapi/user/getUserPower', fault: 'late', ms: 8000 })
  await page.reload()
  await tap(page, '发动态')
  await expectPage(page, 'user/publish/weibo')
})

test('the settings of a post open only once all of them are known', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  sandbox.next({ path: '/agapi/common/userComSitePower', fault: 'late', ms: 3000, times: 2 })
  await openCommunity('user/publish/publish')
  await tap(page, '更多设置')
  await expect(page.getByRole('switch', { name: '接受打赏' })).toBeVisible()
  await expect(page.getByRole('switch', { name: '匿名发布' })).toBeVisible()
})

test('the settings of a post gain what the site allows only later', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  sandbox.next({ path: '/agapi/common/getAppBasicConfig', fault: 'late', ms: 5000, times: 3 })
  await openCommunity('user/publish/weibo')
  await tap(page, '更多设置')
  await expect(page.getByRole('switch', { name: '匿名发布' })).toBeVisible()
  await expect(page.getByRole('switch', { name: '接受打赏' })).toBeVisible()
})

test('settings that are made before any text outlive a reload, but never reach another post', async ({
  page,
  openCommunity,
}) => {
  const audience = page.getByRole('button', { name: /^访问权限/ })
  const startPrivatePost = async () => {
    await tap(page, '发帖子')
    await tap(page, '更多设置')
    // Each new post has to start open to everyone, also when an earlier one was private.
    await expect(audience).toContainText('所有人')
    await audience.tap()
    await choose(page, '仅自己')
    // The draft is written some time after the tap. A reload before that would lose the setting
    // and fail the test for the wrong reason.
    await expect.poll(() => unsent(page)).toContain('look_jurisdiction')
  }
  await openCommunity('packageB/publish/publish-select')
  await startPrivatePost()
  // Reloads once on each page. The first round begins on the settings, where startPrivatePost
  // stopped; every round ends in the editor, from where the next one starts, the last by way of
  // 全屏编辑.
  for (const route of ['publish-setting', 'publish', 'publish-full']) {
    if (route === 'publish-full') await tap(page, '全屏编辑')
    await expectPage(page, `user/publish/${route}`)
    await page.reload()
    await expectPage(page, 'user/publish/publish')
    await tap(page, '更多设置')
    await expect(audience).toContainText('仅自己')
    await page.goBack()
  }

  // Puts the stored drafts into a freshly opened app, so the next post begins while an unsent
  // private one exists.
  const storage = { unsentTexts: JSON.parse(await unsent(page)).data }
  await openCommunity('packageB/publish/publish-select', { storage })
  await startPrivatePost()
  await page.goBack()
  await expectPage(page, 'user/publish/publish')
  await page.goBack()
  await expectPage(page, 'packageB/publish/publish-select')
  // A post without any text leaves nothing behind when its editor is closed, not even its
  // settings.
  expect(await unsent(page)).not.toContain('look_jurisdiction')
})

test('a question that is asked in a board leads back to it, where it shows, and not to a second one', async ({
  page,
  openCommunity,
}) => {
  await openCommunity('packageA/forum-detail/normal', { query: { fid: 346 } })
  // The board is left at 精华, yet the new question must be in sight on return.
  await page.getByRole('tab', { name: '精华' }).tap()
  await tap(page, '发布')
  await choose(page, '提问题')
  await tap(page, '图文')
  await page.getByPlaceholder(/标题/).fill('用什么链条油？')
  await tap(page, '发 布')
  await expectPage(page, 'packageA/forum-detail/normal')
  await expectText(page, '用什么链条油？')
  // One step back leaves the board, so publishing returned to the page that was open and didn't
  // put another on top.
  await page.goBack()
  await expectPage(page, 'pages/index/logging')
})

test('a topic can be chosen before the popular ones have loaded', async ({ page, openCommunity }) => {
  // The handler neither answers nor passes the request on, so the popular topics stay on their way
  // for the whole test.
  await page.route('**/com/hotTopicList*', () => {})
  await openCommunity('user/publish/weibo')
  await tap(page, '参与话题')
  await page.getByRole('tab', { name: '爱车' }).tap()
  await tap(page, /^#保养小课#/)
  await expectPage(page, 'user/publish/weibo')
  await expect(page.getByText('#保养小课#')).toBeVisible()
})

test('the popular topics come first also after a failure', async ({ page, sandbox, openCommunity }) => {
  // Both lists fail, so 重试 has to fetch both. With the classes alone, 热门 would be missing from its
  // first place.
  for (const path of ['hotTopicList', 'sendTopic'])
    sandbox.next({ path: `/agapi/com/${path}`, fault: 'refused' })
  await openCommunity('user/publish/select-topic')
  await tap(page, '重试')
  await expect(page.getByRole('tab', { name: '热门' })).toHaveAttribute('aria-selected', 'true')
})

test('the classes of topics that follow the chosen one come into view', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const data = Array.from({ length: 30 }, (_, index) => ({ name: `类别${index}`, topic: [] }))
  sandbox.next({ path: '/agapi/com/sendTopic', body: { code: 200, msg: 'ok', data } })
  await openCommunity('user/publish/select-topic')
  const classes = page.getByRole('tab')
  await classes.nth(12).tap()
  // A ratio of 1 asks for the whole tab. Five tabs after the chosen one must be in view, and the
  // next line keeps the list from scrolling the chosen one out for it.
  await expect(classes.nth(17)).toBeInViewport({ ratio: 1 })
  await expect(classes.nth(12)).toBeInViewport({ ratio: 1 })
})

test('editors in two tabs keep their settings apart', async ({ page, context, sandbox, openCommunity }) => {
  const text = (tab: typeof page) => tab.getByPlaceholder('分享这一刻的想法')
  await openCommunity('user/publish/weibo')
  await text(page).fill('五点出发')
  await tap(page, '更多设置')
  await tap(page, /^访问权限/)
  await choose(page, '仅自己')

  await expect(page.getByRole('button', { name: /^访问权限/ })).toContainText('仅自己')
  // From here on this tab has its text and settings from storage, the place it shares with the
  // other tab.
  await page.reload()
  await expect(text(page)).toHaveValue('五点出发')
  await tap(page, '更多设置')

  const otherTab = await context.newPage()
  // Same site and same browser context, so both tabs use one localStorage.
  await otherTab.goto(page.url().replace(/#.*/, '#/user/publish/weibo'))
  await text(otherTab).fill('山顶见')
  await tap(otherTab, '更多设置')
  await tap(otherTab, /^访问权限/)
  await choose(otherTab, '所有人')
  await tap(otherTab, /^付费设置/)
  await topPage(otherTab).getByRole('switch').first().tap()
  await topPage(otherTab).getByRole('switch').nth(1).tap()
  await otherTab.getByLabel('输入数额').fill('5')
  await tap(otherTab, '确定')
  await expect(otherTab.getByText('5 岚币')).toBeVisible()

  await page.bringToFront()
  // Leaving and opening the settings again makes the page show their present state, which must
  // lack the price of 5 set in the other tab.
  await tap(page, '返回')
  await tap(page, '更多设置')
  await expect(page.getByRole('button', { name: /^付费设置/ })).toContainText('未设置')
  await tap(page, '返回')
  await tap(page, '发布')
  await tap(page, '确定')
  await expect(page.getByText('发布成功')).toBeVisible()
  // The new post is first in the world's list. Audience 2 is 仅自己, chosen in this tab, although 所有人
  // was chosen later in the other.
  expect(posts(sandbox.world).all[0]).toMatchObject({ paragraphs: ['五点出发'], audience: 2 })
})
