/*
 * Checks that texts are neither lost, doubled nor mixed up between the community's editors, the
 * draft box in the back-end and the unsent copy that the browser keeps. Tests write in an editor,
 * then save, publish, reload or switch tab, member or draft, and compare what the editor shows
 * with the sandbox's drafts and newest post. The unsent copy may lag behind the typing, so it is
 * polled before a page is left or reloaded. A fault is armed just before the step whose request it
 * is meant for.
 */
import type { Page } from '@playwright/test'
import type { Example } from '../sandbox/examples'
import { drafts } from '../sandbox/world/community/drafts'
import { riders } from '../sandbox/world/riders'
import { expect, test } from './fixtures'
import { topPage } from './openPage'
import { atRest } from './rest'
import { button, choose, expectPage, expectText, logInAgain, openSecondTab, swipe, tap } from './steps'
import { SEND, newestPost, saveDraft, unsent } from './writing'

test('a draft that mentions a whole board still does when it is opened again', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('user/publish/publish')
  await page.getByPlaceholder('请输入标题').fill('周六集合')
  // Has to be armed before the board is chosen. The answer comes a second later, so the list of
  // people to mention must still take it in after it was opened.
  sandbox.next({ path: '/agapi/com/isForumAdmin', fault: 'late', ms: 1000 })
  await tap(page, '骑行')
  await tap(page, '提醒谁看')
  await choose(page, '@「骑行」全体成员')
  await expect(button(page, '移除骑行全体成员')).toBeVisible()
  await tap(page, '草稿箱')
  await tap(page, '保存当前内容到草稿箱')
  await expect(page.getByText('保存草稿成功')).toBeVisible()

  for (const fault of ['late', 'refused'] as const) {
    await openCommunity('packageB/draft/draft')
    sandbox.next({ path: '/agapi/com/isForumAdmin', fault, ms: 500 })
    await tap(page, /^周六集合/)
    await expect(button(page, '移除骑行')).toBeVisible()
    // A mention that is dropped when the late or refused answer arrives would still be visible
    // before it, so the last check waits until the requests are done.
    await atRest(page)
    await expect(button(page, '移除骑行全体成员')).toBeVisible()
  }
})

/**
 * Gives the rider two stored drafts before the app opens, for the tests that turn from one to the
 * other.
 */
const TWO_DRAFTS: Example = {
  prepare({ world, rider }) {
    for (const title of ['夜骑路线', '冬季手套']) drafts(world).save(rider.userId, { title })
  },
}

test('a draft that is saved again stays one, though the back-end names none', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const { rider } = await openCommunity('user/publish/publish')
  // Both saves are answered with a mere text where a draft could be named, so the editor must find
  // out in another way which draft is its own, or the second save would add another.
  sandbox.next({ path: SEND, body: { code: 200, msg: 'ok', data: '保存草稿成功' }, times: 2 })
  const title = page.getByPlaceholder('请输入标题')
  await tap(page, '骑行')
  for (const text of ['周六集合', '周日集合']) {
    await title.fill(text)
    await tap(page, '草稿箱')
    await atRest(page)
    // The list takes 5 s while the message below gets 3 s, so reporting a save must not wait for
    // the list.
    sandbox.next({ path: '/agapi/user/getDraftList', fault: 'late', ms: 5000 })
    await tap(page, '保存当前内容到草稿箱')
    await expect(page.getByText('保存草稿成功')).toBeVisible({ timeout: 3000 })
    // The message has to go before the next round, which would otherwise take it for its own.
    await expect(page.getByText('保存草稿成功')).toBeHidden()
  }
  expect(drafts(sandbox.world).of(rider.userId)).toMatchObject([{ fields: { title: '周日集合' } }])
})

test('another draft can be tapped while the editor saves what it holds', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('user/publish/publish', TWO_DRAFTS)
  await page.getByPlaceholder('请输入标题').fill('周六集合')
  await tap(page, '草稿箱')
  await tap(page, /^夜骑路线/)
  await choose(page, '保存')
  // Armed after 保存 and before 确定, which sends the request. The 1.5 s leave time to tap 冬季手套, and
  // that later choice must win over 夜骑路线.
  sandbox.next({ path: SEND, fault: 'late', ms: 1500 })
  await choose(page, '确定')
  await tap(page, /^冬季手套/)
  await expect(page.getByPlaceholder('请输入标题')).toHaveValue('冬季手套')
})

test('two members share a phone, and each finds their own text', async ({ page, context, openCommunity }) => {
  const text = page.getByPlaceholder('分享这一刻的想法')
  // Opens the editor as the given member and hands on the unsent texts that page holds, as they
  // would remain on a shared phone. With nothing stored, '{}' stands in and data is undefined.
  const openAs = async (account: string, tab = page) => {
    const storage = { unsentTexts: JSON.parse((await unsent(page)) || '{}').data }
    await openCommunity('user/publish/weibo', { account, storage, page: tab })
  }

  await openCommunity('user/publish/weibo')
  await text.fill('五点出发')
  await expect.poll(() => unsent(page)).toContain('五点出发')
  await openAs('13800000002')
  // The first member's text is in the storage that was handed on, but must not be shown to the
  // second.
  await expect(text).toHaveValue('')
  await text.fill('晚上见')
  await expect.poll(() => unsent(page)).toContain('晚上见')
  await openAs('13800000001')
  await expect(text).toHaveValue('五点出发')
  await openAs('13800000002', await context.newPage())
  await expect(text).toHaveValue('晚上见')
})

test('two tabs that write a post each find their own text', async ({ page, context, openCommunity }) => {
  const text = (tab: Page) => tab.getByPlaceholder('分享这一刻的想法')
  await openCommunity('user/publish/weibo')
  const otherTab = await openSecondTab(context, page)
  await text(otherTab).waitFor()
  await text(page).fill('五点出发')
  await expect.poll(() => unsent(page)).toContain('五点出发')
  await text(otherTab).fill('山顶见')
  await expect.poll(() => unsent(page)).toContain('山顶见')
  // Both tabs write to the same storage, so the second one has to add its text without replacing
  // the first one's.
  expect(await unsent(page)).toContain('五点出发')

  await Promise.all([page.reload(), otherTab.reload()])
  await expect(text(page)).toHaveValue('五点出发')
  await expect(text(otherTab)).toHaveValue('山顶见')
})

test('a draft that was saved without an answer leaves the box with its post, and no other does', async ({
  page,
  sandbox,
  openCommunity,
  expectedErrors,
}) => {
  expectedErrors.push(/sendThread/)
  const [rider] = riders(sandbox.world).all
  const saved = () => drafts(sandbox.world).of(rider?.userId ?? '')
  await openCommunity('user/publish/weibo')
  // Each save reaches the back-end, but its answer can't be read, so the editor never learns which
  // draft it has made.
  for (const text of ['五点出发', '出一顶头盔']) {
    await page.getByPlaceholder('分享这一刻的想法').fill(text)
    sandbox.next({ path: SEND, fault: 'malformed' })
    await saveDraft(page)
    await expect(page.getByText(/网络/)).toBeVisible()
    await expect(page.getByText(/网络/)).toBeHidden()
  }
  // For want of a known draft, the second text was stored beside the first instead of replacing
  // it.
  expect(saved()).toHaveLength(2)
  await tap(page, '发布')
  await choose(page, '确定')
  await expect(page.getByText('发布成功')).toBeVisible()
  // Publishing takes out the draft with the same content as the post, 出一顶头盔, and leaves the one
  // that was typed over earlier.
  expect(saved()).toMatchObject([{ fields: { content: '五点出发' } }])
})

test('a saved text that is selected and typed over with an input method takes its draft out of the box', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const { rider } = await openCommunity('user/publish/publish')
  const body = page.getByRole('textbox', { name: '请输入正文' })
  await body.fill('五点出发\n山顶见')
  await tap(page, '骑行')
  await tap(page, '草稿箱')
  await tap(page, '保存当前内容到草稿箱')
  await expect(page.getByText('保存草稿成功')).toBeVisible()

  await body.selectText()
  // Playwright's keyboard can't compose, so the browser's debugging protocol does: "liu" replaces
  // both selected paragraphs as unfinished input with the caret behind its 3 letters, then the
  // finished words take its place.
  const keyboard = await page.context().newCDPSession(page)
  await keyboard.send('Input.imeSetComposition', { text: 'liu', selectionStart: 3, selectionEnd: 3 })
  await keyboard.send('Input.insertText', { text: '六点出发' })
  await expect(body).toHaveText('六点出发')
  await tap(page, '发 布')
  await expect(page.getByText('发布成功')).toBeVisible()
  expect(newestPost(sandbox)).toMatchObject({ paragraphs: ['六点出发'] })
  // Though not a character of the saved text was kept by hand, the post still belongs to its
  // draft, which has to go.
  expect(drafts(sandbox.world).of(rider.userId)).toEqual([])
})

test('what was given up for a draft that then fails to open isn’t lost without another question', async ({
  page,
  sandbox,
  openCommunity,
  expectedErrors,
}) => {
  expectedErrors.push(/user_draft_detail/)
  const text = topPage(page).getByPlaceholder('分享这一刻的想法')
  await openCommunity('user/publish/weibo')
  await text.fill('五点出发')
  await saveDraft(page)
  await expect(page.getByText('保存草稿成功')).toBeVisible()

  await text.fill('山顶见')
  await page.route('**/user_draft_detail*', (route) => route.abort())
  await tap(page, '存草稿')
  await tap(page, /^五点出发/)
  // Gives up 山顶见 for the draft, whose loading then fails.
  await choose(page, '不保存')
  await expect(page.getByText(/网络/)).toBeVisible()
  await choose(page, '关闭')
  await tap(page, '返回')
  // The text given up is still in the editor and counts as unsaved again, so leaving has to ask
  // once more.
  await expect(page.getByText('保存内容再退出')).toBeVisible()

  await choose(page, '取消')
  await page.unroute('**/user_draft_detail*')
  await tap(page, '存草稿')
  await expect(button(page, /^五点出发/)).toBeVisible()
  // Set once the list is on screen, so that opening the draft is what meets the lapsed login.
  sandbox.situation('login lapsed')
  await tap(page, /^五点出发/)
  await logInAgain(page, sandbox)
  await expect(text).toHaveValue('山顶见')
})

test('a saved draft is still in its editor after the login that its publishing has asked for', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const text = topPage(page).getByPlaceholder('分享这一刻的想法')
  await openCommunity('user/publish/weibo')
  await text.fill('五点出发')
  await saveDraft(page)
  await expect(page.getByText('保存草稿成功')).toBeVisible()
  // The login lapses after the save and before the publishing, so the login page comes between a
  // stored draft and its post.
  sandbox.situation('login lapsed')
  await tap(page, '发布')
  await choose(page, '确定')
  await logInAgain(page, sandbox)
  await expect(text).toHaveValue('五点出发')
})

test('another draft can be tapped while the first one loads, without another question', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('user/publish/publish', TWO_DRAFTS)
  await page.getByPlaceholder('请输入标题').fill('周六集合')
  await tap(page, '草稿箱')
  // Keeps the first draft loading for 5 s while the second is tapped. 不保存 has settled the fate of
  // 周六集合 by then, so no second answer is given below.
  sandbox.next({ path: '/agapi/com/user_draft_detail', fault: 'late', ms: 5000 })
  await tap(page, /^夜骑路线/)
  await choose(page, '不保存')
  await tap(page, /^冬季手套/)
  await expect(page.getByPlaceholder('请输入标题')).toHaveValue('冬季手套')
})

test('a post that is written above another editor leaves that one its text and its board', async ({
  page,
  phone,
  sandbox,
  openCommunity,
}) => {
  const text = topPage(page).getByPlaceholder('分享这一刻的想法')
  // Shows the selection page above the open editor and starts a new post from there, so that the
  // first editor stays beneath.
  const startAnother = async () => {
    await phone(({ pages }) => pages.show('packageB/publish/publish-select'))
    await tap(page, '发动态')
  }
  await openCommunity('user/publish/weibo')
  await text.fill('五点出发')
  await tap(page, '选择版块')
  await tap(page, /^改装/)
  await tap(page, '图文')
  await expectText(page, '改装/图文')

  await startAnother()
  await expect(text).toHaveValue('')
  await text.fill('山顶见')
  await tap(page, '选择版块')
  await tap(page, /^骑行/)
  await tap(page, '综合')
  await expectText(page, '骑行/综合')
  await page.goBack()
  await choose(page, '不保存')
  // The first step back has to be complete before the second one, which leads from here to the
  // editor beneath.
  await expectPage(page, 'packageB/publish/publish-select')
  await page.goBack()
  await expect(text).toHaveValue('五点出发')
  await expectText(page, '改装/图文')

  await startAnother()
  await text.fill('山顶见')
  await tap(page, '发布')
  await tap(page, '确定')
  await expectPage(page, 'pages/index/logging')
  // The post has no board, though the editor beneath has 改装 and the one given up before had 骑行:
  // neither may rub off on it.
  expect(newestPost(sandbox)).toMatchObject({ paragraphs: ['山顶见'], board: undefined })
  await startAnother()
  await expect(text).toHaveValue('五点出发')
  await expectText(page, '改装/图文')
})

test('a post that is begun in a board stays there after a reload, and one that was not begun leaves no board', async ({
  page,
  phone,
  openCommunity,
}) => {
  // Goes as far as the choice of a class and stops there, because picking one is what counts as
  // beginning the post in this board.
  const start = async () => {
    await tap(page, '发布')
    await choose(page, '动态')
    await expectPage(page, 'user/publish/classify')
    await expectText(page, '图文')
  }
  await openCommunity('packageA/forum-detail/normal', { query: { fid: 346 } })
  await start()
  await page.goBack()
  await phone(({ pages }) => pages.show('user/publish/weibo'))
  // No class was picked, so an editor opened by another way must ask for a board and show none.
  await expectText(page, '选择版块')
  await expect(button(page, /^移除改装/)).toHaveCount(0)
  await page.goBack()

  await start()
  await tap(page, '图文')
  await expectText(page, '改装/图文')
  await page.reload()
  await expectText(page, '改装/图文')
  await tap(page, '更多设置')
  await expectPage(page, 'user/publish/weibo-setting')
  // This time the reload happens on the settings page above the editor, and the board must still
  // be found.
  await page.reload()
  await expectText(page, '改装/图文')
})

test('a questionnaire keeps its board and class through a reload, before and after it is stored', async ({
  page,
  openCommunity,
}) => {
  await openCommunity('packageA/forum-detail/normal', { query: { fid: 346 } })
  await tap(page, '发布')
  await choose(page, '发问卷')
  await tap(page, '图文')
  await expectText(page, '改装/图文')
  await page.reload()
  await expectText(page, '改装/图文')

  await page.getByPlaceholder('请输入标题').fill('春骑')
  await page.getByPlaceholder('请输入描述').fill('三月第一个周末出发。')
  await tap(page, '下一步')
  await expectPage(page, 'user/publish/questionnaire/questionnaire-content')
  // The first step has been stored by now, so this reload, unlike the one before, tests whether
  // the board survives that as well.
  await page.reload()
  await tap(page, '上一步')
  await expectText(page, '改装/图文')
})

test('a questionnaire that was begun can be kept as a draft, and stays one until it is published', async ({
  page,
  openCommunity,
}) => {
  const title = topPage(page).getByPlaceholder('请输入标题')
  // Replaces everything from the # on, so the same document goes to the draft box without being
  // loaded again.
  const openDraft = async (name: RegExp) => {
    await page.goto(page.url().replace(/#.*/, '#/packageB/draft/draft'))
    await page.getByRole('tab', { name: '问卷' }).tap()
    await tap(page, name)
  }
  await openCommunity('user/publish/questionnaire/questionnaire')
  await title.fill('春骑')
  await page.getByPlaceholder('请输入描述').fill('三月第一个周末出发。')
  await tap(page, '骑行')
  await tap(page, '下一步')
  await tap(page, '上一步')
  await expect(title).toHaveValue('春骑')
  await page.goBack()
  await choose(page, '保存')
  await expect(page.getByText('保存草稿成功')).toBeVisible()

  await openDraft(/^春骑/)
  await expect(title).toHaveValue('春骑')
  await title.fill('夏骑')
  await tap(page, '下一步')
  await expectPage(page, 'user/publish/questionnaire/questionnaire-content')
  // The new title was neither saved by hand nor published, only carried on to the next step, yet
  // the draft must be listed under it.
  await openDraft(/^夏骑/)
  await expect(title).toHaveValue('夏骑')
})

test('nothing can be written that would miss the draft which is being saved', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('user/publish/quiz')
  const details = page.getByPlaceholder('具体描述')
  // Forced taps skip Playwright's check that the field can be touched, and the keys go to whatever
  // has the focus. So it can also try to write when the page lets nothing through.
  const write = async (text: string) => {
    await details.tap({ force: true })
    await page.keyboard.type(text)
  }
  // A page takes no touches before it is in place.
  await details.tap({ trial: true })
  await write('每次都要洗吗？')
  await tap(page, '骑行')
  await tap(page, '草稿箱')
  sandbox.next({ path: '/agapi/answer/sendQuestion', fault: 'late', ms: 2000 })
  await tap(page, '保存当前内容到草稿箱')
  // Typed within the 2 s that the save takes: letters taken in now would be missing from the
  // draft, so the field must stay as it was.
  await write('用什么油？')
  await expect(details).toHaveValue('每次都要洗吗？')

  await expect(page.getByText('保存草稿成功')).toBeVisible()
  await write('用什么油？')
  // With the save done the field takes text again, and the earlier attempt has left nothing
  // behind, or the words would stand there twice.
  await expect(details).toHaveValue('每次都要洗吗？用什么油？')
})

test('a draft that was published from the list is not offered again as a new post', async ({
  page,
  phone,
  openCommunity,
}) => {
  const text = topPage(page).getByPlaceholder('分享这一刻的想法')
  await openCommunity('user/publish/weibo')
  await text.fill('五点出发')
  await saveDraft(page)
  await expect(page.getByText('保存草稿成功')).toBeVisible()
  // Shows that the browser has a copy of its own beside the saved draft. Publishing from the list
  // has to clear that copy too, or the last editor would offer it.
  await page.reload()
  await expect(text).toHaveValue('五点出发')

  await page.goto(page.url().replace(/#.*/, '#/packageB/draft/draft'))
  await page.getByRole('tab', { name: '动态' }).tap()
  await tap(page, /^五点出发/)
  await tap(page, '发布')
  await tap(page, '确定')
  await expect(page.getByText('发布成功')).toBeVisible()
  await phone(({ pages }) => pages.show('user/publish/weibo'))
  await expect(text).toHaveValue('')
})

test('the publish menu opens the drafts on a tab that holds one', async ({ page, openCommunity }) => {
  await openCommunity('pages/index/index')
  await tap(page, '发布')
  await choose(page, '动态')
  await page.getByPlaceholder('分享这一刻的想法').fill('五点出发')
  await tap(page, '返回')
  await choose(page, '保存')
  await choose(page, '确定')
  await expectPage(page, 'pages/index/index')
  await tap(page, '发布')
  await choose(page, '草稿箱（1）')
  // No tab is tapped here, so the menu itself must have led to the one with the draft.
  await expect(button(page, /^五点出发/)).toBeVisible()
})

test('the drafts of videos are told apart, also where the list leaves out their type', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('packageB/draft/draft')
  // Both entries have the same title and no type, which leaves the summary as the text that tells
  // them apart.
  const data = ['云海公路', '湖边夜骑'].map((summary, id) => ({ id, title: '视频', summary }))
  sandbox.next({ path: '/agapi/user/getDraftList', body: { code: 200, msg: 'ok', data } })
  await page.getByRole('tab', { name: '视频' }).tap()
  for (const { summary } of data) await expectText(page, summary)
})

test('a full draft box scrolls to its last draft', async ({ page, openCommunity }) => {
  await openCommunity('packageB/draft/draft', {
    prepare({ world, rider }) {
      // Day 1 is saved first and ends up at the bottom of the list. The spaces in the title keep a
      // search for 第 1 天 from finding 第 11 天.
      for (let day = 1; day <= 12; day++) drafts(world).save(rider.userId, { title: `第 ${day} 天` })
    },
  })
  await swipe(page, [180, 600], [180, 150])
  await expect(page.getByText('第 1 天')).toBeInViewport()
})
