/*
 * Drives the community's publishing pages in a browser, for videos, questions with a bounty and
 * questionnaires, and checks what is left behind in the sandbox. The journeys act through the page
 * as a member would, then compare the visible result with posts, balances or questionnaires read
 * straight from `sandbox.world`. Faults are set up just before the tap that should meet them,
 * either through `sandbox.next` and `sandbox.situation` or by intercepting a request in the page.
 * Much of the checking is about a second try after such a fault: it must neither pay twice, nor
 * store twice, nor lose what was typed.
 */
import { readFile } from 'node:fs/promises'
import type { Page, Route } from '@playwright/test'
import { takeOverSample } from '../sandbox/community/questionnaires'
import { acceptAnAnswer } from '../sandbox/community/questions'
import type { Sandbox } from '../sandbox/server'
import { ledger } from '../sandbox/world/community/ledger'
import { members } from '../sandbox/world/community/members'
import { posts } from '../sandbox/world/community/posts'
import { questionnaires } from '../sandbox/world/community/questionnaires'
import { SAMPLE } from '../sandbox/world/community/samplePosts'
import { videoCloud } from '../sandbox/world/community/videos'
import { riders } from '../sandbox/world/riders'
import { expect, test } from './fixtures'
import { topPage } from './openPage'
import { snap } from './sheets/snap'
import { button, choose, expectPage, logInAgain, tap, typePin } from './steps'

const POST = 'packageA/post-page/post-page'

/**
 * Takes the first entry of the list, so it relies on the world keeping its latest post at the
 * front. It reads the world anew at each call; call it once the page has confirmed publishing, or
 * it gives the post that was newest before. An empty list throws, which spares callers a check for
 * undefined.
 */
function newestPost({ world }: Sandbox) {
  const [post] = posts(world).all
  if (!post) throw new Error('There are no posts.')
  return post
}

/** Long enough to go in three parts; a player ignores what follows the film. */
async function pickVideo(page: Page, button: string | RegExp): Promise<Buffer> {
  // `2 << 20` is 2,097,152, so two mebibytes of zeros follow the film. The padded buffer is also
  // what the caller gets back, so a comparison with the served file has to cover the padding too.
  const buffer = Buffer.concat([await readFile('sandbox/outside/videos/ride-1.webm'), Buffer.alloc(2 << 20)])
  // The wait begins before the tap and is awaited after it. Begun afterwards, it could miss a
  // chooser that has already opened.
  const chooser = page.waitForEvent('filechooser')
  await tap(page, button)
  await (await chooser).setFiles({ name: 'ride.webm', mimeType: 'video/webm', buffer })
  return buffer
}

/**
 * Waits for both signs of a finished upload: the button now offers to replace the video, and the
 * progress dialog is gone. A tap made earlier could still meet the dialog.
 */
async function expectUploaded(page: Page): Promise<void> {
  await expect(page.getByRole('button', { name: '更换视频' })).toBeVisible()
  await expect(page.getByRole('dialog', { name: '上传中...' })).toBeHidden()
}

test('whoever has picked the wrong video can leave while it is uploaded, and finds the text again', async ({
  page,
  phone,
  openCommunity,
}) => {
  // Shows the editor from within the running app, on top of the page opened first, so that going
  // back has the selection page to return to.
  const openEditor = () => phone(({ pages }) => pages.show('user/publish/video'))
  // The handler neither answers nor passes on the request, so each part stays pending and the
  // upload cannot finish while the journey tries to leave.
  await page.route('**/video-cloud/part*', () => {})
  await openCommunity('packageB/publish/publish-select')
  await openEditor()
  await page.getByPlaceholder('请输入简介').fill('云顶山日出')
  await pickVideo(page, /^点击拍摄或上传视频/)
  await expect(page.getByText('上传中...')).toBeVisible()

  // Going back is tried twice: refusing the question keeps the editor and its upload, and agreeing
  // leaves for the selection page.
  await page.goBack()
  await choose(page, '取消')
  await expect(page.getByText('上传中...')).toBeVisible()
  await page.goBack()
  await choose(page, '确定')
  await expectPage(page, 'packageB/publish/publish-select')
  await openEditor()
  await expect(page.getByPlaceholder('请输入简介')).toHaveValue('云顶山日出')
})

test('a video whose upload breaks is not published, and the next one is served as it was sent', async ({
  page,
  secondPage,
  sandbox,
  openCommunity,
  expectedErrors,
}) => {
  expectedErrors.push(/video-cloud|503/)
  await openCommunity('user/publish/video')
  await page.getByPlaceholder('请输入简介').fill('六道湾下坡实拍')
  await pickVideo(page, /^点击拍摄或上传视频/)
  await expectUploaded(page)

  // One video is already in place here. Its replacement fails, and publishing then asks for a
  // video, which shows that the earlier one is not quietly sent instead.
  sandbox.situation('video uploads break halfway')
  await pickVideo(page, '更换视频')
  await expect(page.getByText('视频上传失败，请重试')).toBeVisible()
  await tap(page, '发布')
  await tap(page, '确定')
  await expect(page.getByText('请上传视频')).toBeVisible()

  // Changes the world directly to end the breakdown. The button carries its first label again
  // below, as after the failure no video is held.
  videoCloud(sandbox.world).breaksHalfway = false
  const sent = await pickVideo(page, /^点击拍摄或上传视频/)
  await expectUploaded(page)
  await snap(page, 'with a video')
  await tap(page, '发布')
  await tap(page, '确定')
  await expect(page.getByText('发布成功')).toBeVisible()
  const served = await fetch(sandbox.url + newestPost(sandbox).video?.path)
  // Compares every byte, so a part that was dropped, repeated or joined in the wrong order would
  // fail here even though the page reported success.
  expect(sent.equals(Buffer.from(await served.arrayBuffer()))).toBe(true)
  const query = { id: newestPost(sandbox).id }
  await openCommunity(POST, { query, page: secondPage, account: '13800000002' })
  await expect(topPage(secondPage).getByText('六道湾下坡实拍').first()).toBeVisible()
})

test('a bounty in points is paid once, also if the question is corrected after a lost answer', async ({
  page,
  sandbox,
  openCommunity,
  expectedErrors,
}) => {
  expectedErrors.push(/sendQuestion/)
  const [asker] = riders(sandbox.world).all
  // A function and not a value, because the balance is read once before the question is opened and
  // again after it is published.
  const points = () =>
    ledger(sandbox.world)
      .of(asker?.userId ?? '')
      .balance('score')
  const [before, title] = [points(), page.getByPlaceholder('请输入标题')]
  const publish = async () => {
    await tap(page, '发 布')
    await choose(page, '确定')
  }
  await openCommunity('user/publish/quiz')
  await title.fill('链条多久该欢？')
  await tap(page, /^悬赏设置/)
  await page.getByRole('radio', { name: '积分' }).tap()
  await page.getByLabel('积分').last().fill('5')
  await tap(page, '确 定')
  // Spoils only the answer to the next sendQuestion, so the first try ends in a network message
  // and the second, with the title corrected, goes through.
  sandbox.next({ path: '/agapi/answer/sendQuestion', fault: 'malformed' })
  await publish()
  await expect(page.getByText(/网络/)).toBeVisible()
  await title.fill('链条多久该换？')
  await publish()
  await expect(page.getByText('发布成功')).toBeVisible()
  expect(newestPost(sandbox).title).toBe('链条多久该换？')
  // The ledger counts in hundredths: 5 points typed are 500 here. Paying for both tries would make
  // the difference 1000.
  expect(before - points()).toBe(500)
})

test('a bounty stays clear of the button below it while the keyboard shows', async ({
  page,
  openCommunity,
}) => {
  await page.setViewportSize({ width: 360, height: 640 })
  await openCommunity('packageB/publish/select-reward')
  const amount = page.getByLabel('积分').last()
  await amount.tap()
  // Lowering the viewport from 640 to 340 stands in for the keyboard, which takes its room from
  // the page's height.
  await page.setViewportSize({ width: 360, height: 340 })
  await page.keyboard.type('5')
  // Asks the browser which element is uppermost one pixel inside the field's left edge, halfway
  // down. For a field at y 200 with a height of 40 that is y 220. If the button covered that spot,
  // the button or something in it would be returned instead of the field.
  const isOnTop = () =>
    amount.evaluate((field) => {
      const { x, y, height } = field.getBoundingClientRect()
      return document.elementFromPoint(x + 1, y + height / 2) === field
    })
  // Polls because the page may need a moment to settle after the viewport has changed.
  await expect.poll(isOnTop).toBe(true)
})

test('a bounty in tokens takes the place of points whose answer was lost', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const { world } = sandbox
  const account = ledger(world).of(riders(world).all[0]?.userId ?? '')
  const balances = () => ({ points: account.balance('score'), tokens: account.balance('token') })
  const before = balances()
  // Goes through the whole bounty dialog each time, so that the second call replaces the kind and
  // the amount chosen by the first.
  const publishFor = async (kind: string, amount: string) => {
    await tap(page, /^悬赏设置/)
    await page.getByRole('radio', { name: kind }).tap()
    await page.getByLabel(kind).last().fill(amount)
    await tap(page, '确 定')
    await tap(page, '发 布')
    await choose(page, '确定')
  }
  await openCommunity('user/publish/quiz')
  await page.getByPlaceholder('请输入标题').fill('链条多久该换？')
  sandbox.next({ path: '/agapi/answer/sendQuestion', fault: 'malformed' })
  await publishFor('积分', '5')
  await expect(page.getByText(/网络/)).toBeVisible()
  await publishFor('岚币', '12')
  await tap(page, '确认支付')
  await typePin(page)
  await expectPage(page, 'packageA/ucard/ucard')
  expect(posts(world).all.filter(({ title }) => title === '链条多久该换？')).toHaveLength(1)
  // 12 tokens are 1200 in the ledger. Points must equal the starting balance, so nothing of the 5
  // points from the first try may remain taken.
  expect(balances()).toEqual({ points: before.points, tokens: before.tokens - 1200 })
})

test('a bounty in tokens is paid first, and goes to the invited member whose answer is accepted', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  // Triples the time limit, as this journey passes through payment, inviting, accepting and
  // pricing in one go.
  test.slow()
  const { world } = sandbox
  const tokensOf = (uid = '') => ledger(world).of(uid).balance('token')
  const [asker] = riders(world).all
  const before = tokensOf(asker?.userId)
  await openCommunity('user/publish/quiz')
  await page.getByPlaceholder('请输入标题').fill('链条多久该换？')
  await page.getByPlaceholder('具体描述').fill('两万公里了，调节已经到头。')
  await tap(page, /^悬赏设置/)
  await page.getByRole('radio', { name: '岚币' }).tap()
  // The third decimal is cut off and not rounded: 12.345 becomes 12.34 in the form and 1234 in the
  // ledger.
  await page.getByLabel('岚币').fill('12.345')
  await snap(page, 'bounty')
  await tap(page, '确 定')
  await expect(page.getByText('岚币+12.34')).toBeVisible()
  await snap(page, 'question')
  await tap(page, '发 布')
  await tap(page, '确定')
  await expectPage(page, 'packageB/pay/pay')
  // On the payment page the newest post is still a different one, so the question appears only
  // once it has been paid for.
  expect(newestPost(sandbox).title).not.toBe('链条多久该换？')
  await tap(page, '确认支付')
  await typePin(page)
  await expectPage(page, 'packageA/ucard/ucard')
  expect(tokensOf(asker?.userId)).toBe(before - 1234)

  // This object is kept and its `look` is read at the end, which works because the world changes
  // the post in place. It has to be fetched after payment, when the question exists.
  const question = newestPost(sandbox)
  const mechanic = members(world).all.find(({ nickname }) => nickname === '老周修车铺')
  // The answer is put into the world directly, without a second browser, since the journey is
  // about the asker's side. The check also narrows the type, as `find` may return undefined.
  if (mechanic) posts(world).answer(question, mechanic, { text: '调到头就该换了，牙盘一起换。' })
  await topPage(page).getByText('链条多久该换？').first().tap()
  await tap(page, '邀请回答')
  await page.getByPlaceholder('搜索全站').fill('老周')
  await page.getByRole('checkbox', { name: '老周修车铺' }).tap({ position: { x: 10, y: 10 } })
  await snap(page, 'inviting')
  await tap(page, '确定')
  await expect(page.getByText('邀请已发送')).toBeVisible()

  await tap(page, '更多')
  await tap(page, '采纳')
  await tap(page, '围观设置')
  await page.getByRole('radio', { name: '积分' }).tap()
  // An amount beyond the range is refused with the dialog left open, so the next amount goes into
  // the same field.
  await page.getByLabel('分值').fill('5000')
  await tap(page, '确 定')
  await expect(page.getByText('围观费用超出范围')).toBeVisible()
  await page.getByLabel('分值').fill('5')
  // Holds back the answer for a second so that the switch is tapped while the price is still being
  // saved. Both settings have to survive the overlap.
  sandbox.next({ path: '/agapi/answer/setLook', fault: 'late', ms: 1000 })
  await tap(page, '确 定')
  await page.getByRole('switch', { name: '开启围观' }).tap()
  await expect(page.getByText('设置成功!')).toBeVisible()
  await expectPage(page, POST)
  // `look` keeps the amount as typed, 5, while the ledger holds hundredths. The mechanic's balance
  // is compared as a whole, so it relies on that member starting without tokens: the full 1234
  // arrive.
  expect([question.look, tokensOf(mechanic?.uid)]).toEqual([{ currency: 'score', amount: 5 }, 1234])
})

test('an asker whose session has lapsed logs in to set the price of the answer', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity(POST, { prepare: acceptAnAnswer, query: { id: SAMPLE.ownQuestion } })
  await expect(button(page, '围观设置')).toBeVisible()
  sandbox.situation('login lapsed')
  // The spoiled answer makes the first tap end at the retry button. Only the retry runs into the
  // lapsed login, so this covers the login prompt after a retry as well.
  sandbox.next({ path: '/agapi/answer/getUserScoreAnswer', fault: 'malformed' })
  await tap(page, '围观设置')
  await tap(page, '重试')
  await expect(button(page, '去登录')).toBeVisible()
})

test('whom an asker has invited is still ticked if the session lapsed just before', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity(POST, { query: { id: SAMPLE.ownQuestion } })
  await tap(page, '邀请回答')
  await topPage(page).getByRole('checkbox').first().check()
  // The session lapses after the tick and before sending, so it is the sending that is turned away
  // and the choice that must outlive the login.
  sandbox.situation('login lapsed')
  await tap(page, '确定')
  await logInAgain(page, sandbox)
  await tap(page, '邀请回答')
  await expect(topPage(page).getByRole('checkbox').first()).toBeChecked()
  await tap(page, '确定')
  await expect(page.getByText('邀请已发送')).toBeVisible()
  // Once the invitation has really been sent, the list opens with nothing ticked, so the kept
  // choice does not linger.
  await tap(page, '邀请回答')
  await expect(topPage(page).getByRole('checkbox').first()).not.toBeChecked()
})

test('an anonymous question that was kept as a draft does not name its author', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('user/publish/quiz')
  await page.getByPlaceholder('请输入标题').fill('倒车摔了怎么扶起来？')
  await tap(page, '骑行')
  await tap(page, '更多设置')
  await page.getByRole('switch', { name: '匿名发布' }).tap()
  await tap(page, '返回')
  await tap(page, '草稿箱')
  await tap(page, '保存当前内容到草稿箱')
  await expect(page.getByText('保存草稿成功')).toBeVisible()
  await tap(page, '草稿箱')
  await tap(page, /^倒车摔了/)
  // Waits until the address names a draft, so that what is published next comes from the stored
  // copy and not from the form filled in earlier.
  await expect(page).toHaveURL(/draft=2/)
  await tap(page, '发 布')
  await expect(page.getByText('发布成功')).toBeVisible()
  // Compares just these two fields. The flag was set before saving, so it must have passed through
  // the draft unchanged.
  expect(newestPost(sandbox)).toMatchObject({ title: '倒车摔了怎么扶起来？', isNameless: true })
})

test('a questionnaire is written, answered by another member, and its sheets open to its creator alone', async ({
  page,
  secondPage,
  sandbox,
  openCommunity,
  expectedErrors,
}) => {
  test.slow()
  expectedErrors.push(/answerProblem/)
  await openCommunity('user/publish/questionnaire/questionnaire')
  await page.getByPlaceholder('请输入标题').fill('春骑')
  await page.getByPlaceholder('请输入描述').fill('三月第一个周末出发。')
  await tap(page, '下一步')
  await tap(page, '确定')
  // String keys keep their written order, so the choice question is added second. Moving it up
  // once below makes it the first, which is what `problems[0]` is checked for.
  for (const [kind, title] of Object.entries({
    问答题: '还想说什么？',
    选择题: '想去哪儿？',
    打分题: '上次满意吗？',
  })) {
    await tap(page, `+ ${kind}`)
    await page.getByPlaceholder('请输入题目').fill(title)
    if (kind === '选择题') {
      await page.getByPlaceholder('选项 1').fill('云顶山')
      await page.getByPlaceholder('选项 2').fill('千岛湖')
      await page.getByRole('switch', { name: '允许多选' }).tap()
    }
    // Reloads with the title typed but not saved; the save that follows works only if the page
    // restores the unfinished question.
    if (kind === '打分题') await page.reload()
    await tap(page, '保存题目')
  }
  await tap(page, '想去哪儿？')
  await snap(page, 'a question opened')
  await tap(page, '上移')
  await expect(page.getByText('移动成功')).toBeVisible()

  // Returns to the first step after questions exist: renaming the questionnaire must keep them.
  await tap(page, '上一步')
  await page.getByPlaceholder('请输入标题').fill('春骑意向')
  await tap(page, '下一步')
  await tap(page, '确定')
  await expect(page.getByRole('button', { name: '想去哪儿？' })).toBeVisible()
  await tap(page, '下一步')
  await tap(page, /^截止时间/)
  await snap(page, 'end time')
  await tap(page, '确定')
  await page.getByRole('switch', { name: '允许匿名提交' }).tap()
  await tap(page, '发布')
  await expectPage(page, 'packageA/ucard/ucard')
  const post = newestPost(sandbox)
  // `sheets` is taken before anyone has answered and read after the submission, so it relies on
  // the world adding to this same array. The defaults only satisfy the types if no questionnaire
  // is found.
  const { id = 0, problems = [], sheets = [] } = questionnaires(sandbox.world).of(post) ?? {}
  expect([post.title, problems[0]?.title]).toEqual(['春骑意向', '想去哪儿？'])

  await openCommunity(POST, { page: secondPage, account: '13800000002', query: { id: post.id } })
  await tap(secondPage, '填写问卷')
  await secondPage.getByRole('checkbox', { name: '千岛湖' }).tap()
  await secondPage.getByPlaceholder('请输入').fill('别太早集合')
  await secondPage.getByRole('checkbox', { name: '匿名提交' }).tap()
  await tap(secondPage, '提交')
  // The rating is still open at this point, so the first submission is refused until the stars are
  // chosen.
  await expect(secondPage.getByText('您有必选题未填写')).toBeVisible()
  await secondPage.getByRole('radio', { name: '4 星' }).tap()
  // Holds the request for a second and then breaks it, which leaves time to go back first. The
  // failure is thus reported on the page the member has returned to. With `times: 1` later
  // requests pass.
  await secondPage.route('**/answerProblem*', (route) => setTimeout(() => void route.abort(), 1000), {
    times: 1,
  })
  await tap(secondPage, '提交')
  await secondPage.goBack()
  await expect(secondPage.getByText(/网络/)).toBeVisible()
  await tap(secondPage, '填写问卷')
  // Nothing is filled in again after this reload, so the submission below depends on the answers
  // having been kept on the device.
  await secondPage.reload()
  sandbox.next({ path: '/agapi/question/answerProblem', fault: 'lost' })
  // Delays the details by two seconds, which keeps the form on screen long enough for the late tap
  // on another star.
  sandbox.next({ path: '/agapi/question/getQuestionnaireDetail', fault: 'late', ms: 2000 })
  await tap(secondPage, '提交')
  // What is tapped after the request has left isn't stored.
  await secondPage.getByRole('radio', { name: '2 星' }).tap({ force: true })
  await expect(secondPage.getByRole('radio', { name: '4 星' })).toBeChecked()
  await secondPage.getByRole('tab', { name: '全部提交结果' }).tap()
  // One vote and 100% show that the sheet counts once, although it was submitted more than once.
  await expect(secondPage.getByRole('group', { name: '想去哪儿？' })).toContainText(/千岛湖\s*1 票\s*100%/)
  await expect(secondPage.getByRole('button', { name: '查看答卷' })).toBeHidden()
  // A member who has answered is led from the form to the results instead of being offered the
  // form again.
  await openCommunity('packageB/question/questionnaire', {
    page: secondPage,
    account: '13800000002',
    query: { id },
    leadsTo: 'packageB/question/answer',
  })
  // Opens the sheet by its id, since the button to it is hidden from this member. Even the one who
  // wrote the sheet is refused.
  await openCommunity('packageB/question/user-answer', {
    page: secondPage,
    account: '13800000002',
    query: { answerId: sheets[0]?.id ?? 0 },
  })
  await expect(secondPage.getByText('仅创建人可查看')).toBeVisible()

  await topPage(page).getByText('春骑意向').first().tap()
  await tap(page, '查看结果')
  await tap(page, '查看答卷')
  await expect(page.getByText('已提交数 1人')).toBeVisible()
  // The creator may read the answers, but the sheet is listed under an anonymous name, as was
  // ticked on submission.
  await tap(page, /^匿名骑士/)
  await expect(topPage(page).getByText('别太早集合')).toBeVisible()
})

test('a questionnaire whose draft is deleted goes on as a new one', async ({ page, openCommunity }) => {
  await openCommunity('user/publish/questionnaire/questionnaire')
  await page.getByPlaceholder('请输入标题').fill('春骑')
  await page.getByPlaceholder('请输入描述').fill('三月第一个周末出发。')
  await tap(page, '骑行')
  await tap(page, '草稿箱')
  await tap(page, '保存当前内容到草稿箱')
  await expect(page.getByText('保存草稿成功')).toBeVisible()
  await tap(page, '草稿箱')
  await choose(page, '更多')
  await choose(page, '删除草稿')
  await expect(page.getByText('暂无草稿')).toBeVisible()
  await choose(page, '关闭')
  // The form still holds its text although the draft is gone. Going on must therefore store a new
  // questionnaire and not look for the deleted one.
  await tap(page, '下一步')
  await expect(page.getByText('还没有题目')).toBeVisible()
})

test('what was stored of a questionnaire without an answer is changed by the next try, not doubled', async ({
  page,
  sandbox,
  openCommunity,
  expectedErrors,
}) => {
  expectedErrors.push(/addQuestionnaire|addProblem/)
  // Lets the request reach the server and be carried out, then drops the reply, so the page sees a
  // network failure for something that has been stored. Aborting without the fetch would test a
  // request that never arrived.
  const loseAnswer = async (route: Route) => {
    await route.fetch()
    await route.abort()
  }
  // Each route applies once, so the first try loses its answer and the corrected second one gets
  // through.
  await page.route('**/addQuestionnaire*', loseAnswer, { times: 1 })
  await page.route('**/addProblem*', loseAnswer, { times: 1 })
  await openCommunity('packageB/publish/questionnaire/questionnaire')
  await page.getByPlaceholder('请输入标题').fill('春奇')
  await page.getByPlaceholder('请输入描述').fill('三月第一个周末出发。')
  await tap(page, '骑行')
  await tap(page, '下一步')
  await expect(page.getByText(/网络/)).toBeVisible()
  await page.getByPlaceholder('请输入标题').fill('春骑')
  await tap(page, '下一步')

  await tap(page, '+ 问答题')
  await page.getByPlaceholder('请输入题目').fill('去那儿？')
  await tap(page, '保存题目')
  await expect(page.getByText(/网络/)).toBeVisible()
  await page.getByPlaceholder('请输入题目').fill('去哪儿？')
  await tap(page, '保存题目')
  await expect(page.getByRole('button', { name: '去哪儿？' })).toBeVisible()
  await expect(page.getByRole('button', { name: '去那儿？' })).toBeHidden()

  const begun = questionnaires(sandbox.world).all.filter(({ isDraft }) => isDraft)
  // The list holds a single title, the corrected one. Had the second try added instead of changed,
  // the mistyped draft would be here too. This relies on the world having no other questionnaire
  // draft.
  expect(begun.map(({ post }) => post.title)).toEqual(['春骑'])
})

test('a question moves by as many places as it is tapped, also on a slow network', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const query = { qid: SAMPLE.questionnaire }
  await openCommunity('user/publish/questionnaire/questionnaire-content', { prepare: takeOverSample, query })
  const { problems = [] } =
    questionnaires(sandbox.world).all.find(({ id }) => id === SAMPLE.questionnaire) ?? {}
  // Remembers the question by its id, because its place in the array is what changes.
  const last = problems.at(-1)
  const place = problems.length - 1
  await tap(page, last?.title ?? '')
  // Only the first move is slow, so the second tap comes while the first is still under way and
  // must be neither dropped nor merged with it.
  sandbox.next({ path: '/agapi/question/moveProblem', fault: 'late', ms: 1000 })
  await tap(page, '上移')
  await tap(page, '上移')
  // Polls the array taken from the world before the moves. With four questions the last goes from
  // index 3 to 1; a swallowed tap would leave it at 2.
  await expect.poll(() => problems.findIndex(({ id }) => id === last?.id)).toBe(place - 2)
})

test('changed answers and an edited title show on the pages that the member returns to', async ({
  page,
  openCommunity,
}) => {
  const query = { key: '元旦的第一骑' }
  await openCommunity('packageA/search/search-result', { prepare: takeOverSample, query })
  await topPage(page).getByText('元旦的第一骑，去哪儿？').first().tap()
  await tap(page, '查看结果')
  await tap(page, '修改答卷')
  await topPage(page).getByPlaceholder('请输入').fill('带上雨衣')
  // Delays the changed answers by 1.5 seconds so that the member is back on the results page
  // before they are stored. That page must then show them without being opened again.
  await page.route('**/answerProblem*', (route) => setTimeout(() => void route.continue(), 1500), {
    times: 1,
  })
  await tap(page, '提交')
  await page.goBack()
  await expectPage(page, 'packageB/question/answer')
  await expect(topPage(page).getByText('带上雨衣')).toBeVisible()
  await page.goBack()

  await button(page, '更多').first().tap()
  await tap(page, '编辑')
  await topPage(page).getByPlaceholder('请输入标题').fill('元旦去哪儿')
  // Going on to the next step is what hands in the new title; returning at once leaves the way
  // back through the post to the search results.
  await tap(page, '下一步')
  await tap(page, '上一步')
  await expectPage(page, 'user/publish/questionnaire/questionnaire')
  await page.goBack()
  await expectPage(page, POST)
  await page.goBack()
  // The search results were loaded under the old title, so they have to take over the new one when
  // they come into view again.
  await expect(topPage(page).getByText('元旦去哪儿')).toBeVisible()
})
