/*
 * Writes, edits and publishes posts through the editors and compares the result with the posts and
 * drafts of the sandbox's world, and in places with what a second member sees. Much of it is about
 * timing: requests are delayed, cut or answered badly while the member types, leaves or reloads,
 * and the text must be neither lost nor stored twice. For that, a fault or route is set up before
 * the tap that sends the request, and waits for events begin before the step that causes them.
 * Some tests change the world directly to reach a state that the pages would reach slowly or not
 * at all.
 */
import { devices, type Locator, type Page } from '@playwright/test'
import { boards } from '../sandbox/world/community/boards'
import { drafts } from '../sandbox/world/community/drafts'
import { posts } from '../sandbox/world/community/posts'
import { SAMPLE } from '../sandbox/world/community/samplePosts'
import { riders } from '../sandbox/world/riders'
import { ALIGNMENTS } from '../src/community/publish/post/formats'
import { COLOURS, FONTS } from '../src/community/ui/richText/formats'
import { expect, test } from './fixtures'
import { topPage } from './openPage'
import { atRest } from './rest'
import { snap } from './sheets/snap'
import { button, choose, expectPage, expectText, pane, tap } from './steps'
import { SEND, newestPost, saveDraft } from './writing'

async function pickFile(
  page: Page,
  button: string | RegExp,
  name: string,
  mimeType = 'image/png',
  width = 300,
): Promise<void> {
  // A piece of the current page serves as the file, 300 by 240 pixels unless a width is given. The
  // bytes stay a PNG even where name and type say PDF.
  const buffer = await page.screenshot({ clip: { x: 0, y: 0, width, height: 240 } })
  // Waiting starts before the tap, since the chooser may open at once and its event would be
  // missed.
  const chooser = page.waitForEvent('filechooser')
  await tap(page, button)
  await (await chooser).setFiles({ name, mimeType, buffer })
}

/** Returns once the upload is under way: its mask then holds back the next tap. */
async function addPicture(page: Page, name: string): Promise<void> {
  // Begun before the file is picked, or a quick request would slip by.
  const upload = page.waitForRequest('**/uploadPicture*')
  await pickFile(page, '添加图片', name)
  await upload
}

async function recordClip(page: Page): Promise<void> {
  await tap(page, '语音')
  // Puts the mouse over the button, as pressing and releasing act wherever the mouse is.
  await page.getByRole('button', { name: '长按开始' }).hover()
  await page.mouse.down()
  // Keeps the button held until a full second is recorded, so the clip is not empty.
  await expect(page.getByText('1″')).toBeVisible()
  await snap(page, 'recording')
  await page.mouse.up()
  await expect(page.getByRole('button', { name: '移除语音' })).toBeVisible()
}

async function startEditing(page: Page): Promise<void> {
  // Looks in the topmost page only, because the pages beneath may have a 更多 button of their own.
  await topPage(page).getByRole('button', { name: '更多' }).first().tap()
  await tap(page, '编辑')
}

test('a long post keeps every field through a draft, a lost request and an interrupted edit', async ({
  page,
  secondPage,
  sandbox,
  openCommunity,
  expectedErrors,
}) => {
  // Triples the time limit, as this test goes through the whole life of a post.
  test.slow()
  expectedErrors.push(/sendThread/)
  const body = page.getByRole('textbox', { name: '请输入正文' })
  // Attachments and mentions appear once the member's rights are known.
  sandbox.next({ path: '/agapi/common/userComSitePower', fault: 'refused', times: 3 })
  await openCommunity('user/publish/publish')
  await page.getByPlaceholder('请输入标题').fill('云顶山日出路书')
  await body.fill('五点出发，')
  await tap(page, '文字样式')
  await tap(page, '加粗')
  await snap(page, 'text styles')
  await tap(page, '完成')
  // The keys below go to whatever has the focus, so closing the tools must give it back to the
  // text.
  await expect(body).toBeFocused()
  await page.keyboard.insertText('山顶很冷')
  await pickFile(page, '插入图片', 'sunrise.png')
  await expect(body.locator('img')).toHaveCount(1)

  await tap(page, '封面')
  await snap(page, 'cover modes')
  // A strip of 60 by 240 pixels, far narrower than a wide cover, so the selection has to be fitted
  // to the picture.
  await pickFile(page, /^大图封面/, 'cover.png', 'image/png', 60)
  await expect(page.getByRole('button', { name: '确认裁剪' })).toBeEnabled()
  // Rounds to whole pixels, so that a fraction makes no difference. A part without a box counts as
  // 0.
  const leftOf = async (part: string) => Math.round((await page.locator(part).boundingBox())?.x ?? 0)
  // The edge of the image is measured once, and the selection is polled until it starts at the
  // same pixel.
  await expect.poll(() => leftOf('cropper-selection')).toBe(await leftOf('cropper-image'))
  await snap(page, 'cropping')
  await tap(page, '确认裁剪')
  await tap(page, '确认上传')
  await pickFile(page, '添加附件', '路书.pdf', 'application/pdf')
  await recordClip(page)
  await tap(page, '#日出骑行#')
  await tap(page, '提醒谁看')
  await expectText(page, '山野骑士')
  // Refuses the search for the nickname. 重试 then has to repeat it with the name already typed.
  sandbox.next({ path: '/agapi/user/get_assign_user_data', fault: 'refused' })
  await topPage(page).getByPlaceholder('搜索昵称').fill('老船长')
  await page.keyboard.press('Enter')
  await tap(page, '重试')
  await topPage(page).getByRole('checkbox').check()
  await tap(page, '确定')
  // Limited to this region, as 更多 is the name of other buttons too.
  await page.getByRole('region', { name: '常用版块' }).getByRole('button', { name: '更多' }).tap()
  await tap(page, /^改装/)
  await tap(page, '图文')
  await expectPage(page, 'user/publish/publish')
  await tap(page, '更多设置')
  await tap(page, /^付费设置/)
  await topPage(page).getByRole('switch').first().tap()
  await page.getByLabel('输入数额').fill('12.5')
  await tap(page, '确定')
  await expect(page.getByText('12.5 岚币')).toBeVisible()
  await tap(page, '返回')
  await expectPage(page, 'user/publish/publish')

  await tap(page, '草稿箱')
  await tap(page, '保存当前内容到草稿箱')
  await expect(page.getByText('保存草稿成功')).toBeVisible()
  // Changes the title after the draft was stored. The published post must carry this one, so
  // opening the draft must not bring the older title back.
  await page.getByPlaceholder('请输入标题').fill('云顶山日出路书，五点版')
  await tap(page, '草稿箱')
  await expect(page.getByRole('button', { name: /^云顶山日出路书/ })).toBeVisible()
  await snap(page, 'drafts')
  // The draft's contents take 1.5 seconds, and the tap on another tab falls into that time. It
  // must not lead away from the draft, whose number has to appear in the address.
  sandbox.next({ path: '/agapi/com/user_draft_detail', fault: 'late', ms: 1500 })
  await tap(page, /^云顶山日出路书/)
  await tap(page, '保存')
  await page.getByRole('tab', { name: '问卷' }).tap()
  await expect(page).toHaveURL(/draft=2/)
  await expect(topPage(page).getByText('改装/图文')).toBeVisible()

  // The first attempt is lost on its way, and the member simply taps again. The count further down
  // proves that the post exists once.
  sandbox.next({ path: SEND, fault: 'cut' })
  await tap(page, '发 布')
  await expect(page.getByText(/网络/)).toBeVisible()
  await tap(page, '发 布')
  await expectPage(page, 'packageA/forum-detail/normal')
  // A copy, because the stored post is changed further down while these values are still needed.
  // It is shallow: the objects inside it are shared with the original.
  const published = { ...newestPost(sandbox) }
  expect(published).toMatchObject({
    title: '云顶山日出路书，五点版',
    html: expect.stringMatching(/<strong>山顶很冷<\/strong>.*<img/),
    cover: { path: expect.stringContaining('/uploads/'), mode: 'big_cover' },
    board: { name: '改装' },
    classId: 2,
    topic: { title: '日出骑行' },
    files: [{ name: '路书.pdf' }],
    voice: { seconds: expect.any(Number) },
    mentions: [expect.anything()],
    price: { type: 2, amount: 12.5, coversText: true },
  })
  expect(posts(sandbox.world).all.filter(({ title }) => title === published.title)).toHaveLength(1)

  const reader = { page: secondPage, account: '13800000002' }
  // Another member opens the post, for only somebody who is not its author is asked to pay. The
  // amount 12.5 is shown as 12.50.
  await openCommunity('packageA/post-page/post-page', { query: { id: String(published.id) }, ...reader })
  await expect(secondPage.getByText('云顶山日出路书，五点版')).toBeVisible()
  await expect(secondPage.getByRole('button', { name: /^支付 ?12\.50 / })).toBeVisible()

  // No tool makes a table, but the PC site does.
  const table = '<table><tbody><tr><td>油耗</td><td>3.1</td></tr></tbody></table>'
  // Builds on the copied html and puts the table in front, straight into the world. The edit must
  // hand it back unchanged.
  newestPost(sandbox)!.html = table + published.html
  await page.goto(page.url().replace(/#.*/, `#/packageA/post-page/post-page?id=${published.id}`))
  await startEditing(page)
  await tap(page, '全屏编辑')
  await expectPage(page, 'user/publish/publish-full')
  // Sets the caret into the bold text, and End moves it to the end of that line, so the added
  // words are expected inside the strong element.
  await topPage(page).getByText('山顶很冷').tap()
  await page.keyboard.press('End')
  await page.keyboard.insertText('，带手套')
  await tap(page, '返回')
  await expectPage(page, 'user/publish/publish')
  await snap(page, 'editing')
  await page.getByPlaceholder('请输入标题').fill('云顶山日出路书（修订）')
  // Leaves the edit without publishing. 继续编辑 must then bring back both the new title and the words
  // added in full screen.
  await tap(page, '返回')
  await expectPage(page, 'packageA/post-page/post-page')
  await startEditing(page)
  await tap(page, '继续编辑')
  await tap(page, '重新发布')
  await expect(page.getByText('发布成功')).toBeVisible()
  // Everything copied before the edit must still hold, except for the fields listed after it. The
  // views are open, since the post has been looked at meanwhile.
  expect(newestPost(sandbox)).toMatchObject({
    ...published,
    title: '云顶山日出路书（修订）',
    html: expect.stringMatching(`^${table}.*<strong>山顶很冷，带手套</strong>.*<img`),
    paragraphs: [expect.stringContaining('带手套')],
    views: expect.any(Number),
  })
})

test('a picture that is still being uploaded comes along from the full-screen text', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('user/publish/publish')
  await tap(page, '全屏编辑')
  const pictures = topPage(page).locator('.tiptap img[src]')
  // Returns as soon as the upload has been sent, so that the way back is taken while it is still
  // running.
  const pick = async (name: string) => {
    const upload = page.waitForRequest('**/uploadPicture*')
    await pickFile(page, '插入图片', name)
    await upload
  }
  // Tries the browser's way back and the page's own. The pictures add up: one after the first
  // round, two after the second.
  for (const [index, goBack] of [() => page.goBack(), () => tap(page, '返回')].entries()) {
    sandbox.next({ path: '/agapi/common/uploadPicture', fault: 'late', ms: 1500 })
    await pick(`sunrise-${index}.png`)
    await goBack()
    await expect(page.getByText('上传中')).toBeVisible()
    await expect(pictures).toHaveCount(index + 1)
  }

  // Whoever insists leaves without the picture, and can go on at once.
  await page.route('**/uploadPicture*', () => {})
  // This upload is never answered. The first 返回 is held up by it, the second one leaves.
  await pick('lake.png')
  await tap(page, '返回')
  await tap(page, '返回')
  await expectPage(page, 'user/publish/publish')
  // Still the two pictures from the loop; the unfinished third must not leave an empty place
  // behind.
  await expect(pictures).toHaveCount(2)
  // A mask left over from the hanging upload would catch this tap.
  await tap(page, '表情')
})

test('an emoji goes to the end of a post that was just opened, and not in the place of its first picture', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const post = posts(sandbox.world).byId(SAMPLE.ownInReview)!
  // Written into the world before the page opens. The picture comes first, where a caret not yet
  // placed would stand.
  post.html = '<img src="/sandbox/pictures/scene-dusk-3.svg"><p>山顶很冷</p>'
  // The editor is slow to load, too.
  await page.route('**/assets/RichBody-*.js', (route) => setTimeout(() => void route.continue(), 3000))
  await openCommunity('packageA/post-page/post-page', { query: { id: post.id } })
  await startEditing(page)
  // Tapped while the editor is still held back, so the emoji has to wait for it and then go behind
  // the text.
  await tap(page, '表情')
  await choose(page, '[Cry]')
  const body = page.getByRole('textbox', { name: '请输入正文' })
  await expect(body).toHaveText('山顶很冷[Cry]')
  await expect(body.locator('img')).toHaveCount(1)

  // The second comes without keys, as from a phone's keyboard.
  for (const caption of ['5:30', '日出']) {
    // A tap on the picture must open a new paragraph right below it. The second caption is
    // expected there alone, so the first one has to move down and not be added to.
    await body.locator('img').tap()
    await page.keyboard.type(caption)
    await expect(body.locator('img + p')).toHaveText(caption)
  }
})

test.describe('on an Android phone', () => {
  // Takes over the user agent alone; the size of the screen and the other settings stay as they
  // are.
  test.use({ userAgent: devices['Pixel 7'].userAgent })

  test('a picture at the end of a post gets a caption at the first tap, and one more line with Enter', async ({
    page,
    sandbox,
    openCommunity,
  }) => {
    const post = posts(sandbox.world).byId(SAMPLE.ownInReview)!
    post.html = '<p>山顶很冷</p><img src="/sandbox/pictures/scene-dusk-3.svg">'
    await openCommunity('packageA/post-page/post-page', { query: { id: post.id } })
    await startEditing(page)
    const body = page.getByRole('textbox', { name: '请输入正文' })
    await body.locator('img').tap()
    await page.keyboard.type('日出')
    // Lists the paragraphs after the picture, so an additional empty one would fail the test.
    await expect(body.locator('img ~ p')).toHaveText(['日出'])
    await body.locator('img').tap()
    await page.keyboard.press('Enter')
    // Enter puts the empty line between the picture and its caption, which moves down unchanged.
    await expect(body.locator('img ~ p')).toHaveText(['', '日出'])
  })
})

test('the keyboard takes the place of the emoji below a post', async ({ page, openCommunity }) => {
  await openCommunity('user/publish/publish')
  const body = page.getByRole('textbox', { name: '请输入正文' })
  await tap(page, '表情')
  await tap(page, '[Kiss]')
  await body.tap()
  // Playwright shows no on-screen keyboard, so the lower window stands in for the room it takes.
  await page.setViewportSize({ width: 375, height: 500 })
  await expect(button(page, '[Kiss]')).toBeHidden()
  await expect(body).toBeFocused()
})

test('the end of a long post stays in sight above the sheets of its tools and below a new picture', async ({
  page,
  openCommunity,
}) => {
  await openCommunity('user/publish/publish')
  // Little is left below the text.
  await tap(page, '骑行')
  const body = page.getByRole('textbox', { name: '请输入正文' })
  // Forty lines are more than the screen holds, so the end is in sight only if the editor scrolls
  // to it.
  await body.fill('山顶很冷\n'.repeat(40))
  // Puts the caret behind the last line. The emoji inserted there marks the end that is measured
  // below.
  await body.press('Control+End')
  await tap(page, '表情')
  await choose(page, '[Cry]')
  await tap(page, '完成')
  await tap(page, '标题与列表')
  // The boxes are measured once and without retry, so the sheet and the text must have stopped
  // moving.
  await atRest(page)
  const end = await body.getByText('[Cry]').boundingBox()
  const sheet = await page.getByRole('dialog').boundingBox()
  // The lower edge of the emoji must lie above the upper edge of the sheet, both measured from the
  // top of the window.
  expect(end!.y + end!.height).toBeLessThan(sheet!.y)
  await tap(page, '完成')
  for (const count of [1, 2]) {
    await pickFile(page, '插入图片', 'sunrise.png')
    // Waits for each picture before the next is picked. The second goes in below the first, when
    // the end has already moved down.
    await expect(body.locator('img')).toHaveCount(count)
  }
  // A ratio of 1 asks for the whole picture, not just its upper edge.
  await expect(body.locator('img').last()).toBeInViewport({ ratio: 1 })
})

test('a short post outlives a reload and a back by mistake, and goes to a review', async ({
  page,
  sandbox,
  expectedErrors,
  openCommunity,
}) => {
  expectedErrors.push(/uploadPicture/)
  const text = page.getByPlaceholder('分享这一刻的想法')
  await openCommunity('packageB/publish/publish-select')
  await tap(page, '发动态')
  await text.fill('没有飙车约赛')
  // Moves the caret to the front. Of #夜骑西湖#今晚 the part between the signs becomes the topic and
  // leaves the text, so only 今晚 is put before the rest.
  await text.press('Home')
  await page.keyboard.type('#夜骑西湖#今晚')
  await expect(text).toHaveValue('今晚没有飙车约赛')
  await addPicture(page, 'lake.png')
  // The mask of the upload would hold back the next tap.
  await expect(page.getByText('请稍后..')).toBeHidden()
  await tap(page, 'AI 润色')
  await expect(page.getByRole('button', { name: '替换原文' })).toBeEnabled()
  await snap(page, 'polished')
  await tap(page, '替换原文')
  // The polished text has lines before and after the original sentence, so the line breaks must
  // survive the replacement.
  await expect(text).toHaveValue(/\n今晚没有飙车约赛。\n/)

  await page.reload()
  await expect(text).toHaveValue(/今晚没有飙车约赛/)
  await snap(page, 'short post')
  await tap(page, '返回')
  await expect(page.getByText('保存内容再退出')).toBeVisible()
  // Cancelling must keep the member in the editor, where the test goes on with the same text.
  await tap(page, '取消')

  // Only the second picture fails. Publishing has to stop there, and the first one must not need a
  // new upload.
  sandbox.next({ path: '/agapi/common/uploadPicture', fault: 'cut' })
  await addPicture(page, 'bridge.png')
  await tap(page, '发布')
  await expect(page.getByText('有图片上传失败，请重新上传或移除')).toBeVisible()
  await tap(page, '重新上传')
  await expect(page.getByRole('button', { name: '重新上传' })).toHaveCount(0)
  await expect(page.getByText('请稍后..')).toBeHidden()

  await tap(page, '发布')
  await tap(page, '确定')
  await tap(page, '申请人工审核')
  await expectPage(page, 'packageA/ucard/ucard')
  await expectText(page, /今晚没有飙车约赛/)
  // Both pictures are expected in the order in which they were added, though the second arrived
  // only at the second attempt.
  expect(newestPost(sandbox)).toMatchObject({
    kind: 'short',
    isInReview: true,
    topic: { title: '夜骑西湖' },
    pictures: [expect.stringContaining('lake.png'), expect.stringContaining('bridge.png')],
  })
})

/**
 * One paragraph for each font, colour and alignment, with its name as the text, so that a look can
 * be found by that name. Empty paragraphs, wide spaces, lists and a picture follow, as their
 * spacing could differ between editor and reader.
 */
const everyFormat = [
  ...Object.entries(FONTS).map(
    ([name, { fontSize, fontWeight }]) =>
      `<p><span style="font-size: ${fontSize}; font-weight: ${fontWeight}">${name}</span></p>`,
  ),
  ...Object.entries(COLOURS).map(([name, colour]) => `<p><span style="color: ${colour}">${name}</span></p>`),
  ...ALIGNMENTS.map((name) => `<p style="text-align: ${name}">${name}</p>`),
  '<p></p><p></p><p>　　五点出发，<strong>山顶</strong><em>很</em><s>热</s>冷。</p>',
  '<ol><li><p>手套</p></li><li><p>头灯</p></li></ol><ul><li><p>热水</p></li></ul>',
  '<img src="/sandbox/pictures/scene-dawn-3.svg"><p>出发</p><h2>标题</h2><blockquote><p>引用</p></blockquote>',
].join('')

/**
 * Brings styles of its own, none of which may survive: the piece is expected to look just like the
 * plain 出发.
 */
const pasted =
  '<p style="font-size:60px;line-height:9;color:#0f0;background-color:#000"><font color="red">粘贴</font></p>'

/** How each piece of a text looks and where it stands. */
const looksOf = (text: Locator) =>
  text.evaluate((root) => {
    // Places are measured from the corner of the text, so that two pages can be compared wherever
    // the text stands on them.
    const { left, top } = root.getBoundingClientRect()
    const walker = document.createTreeWalker(root, NodeFilter.SHOW_ALL)
    const looks: Record<string, unknown>[] = []
    while (walker.nextNode()) {
      const node = walker.currentNode
      // A piece of text has no style or box of its own here, so those of the element around it are
      // taken.
      const element = node instanceof Element ? node : node.parentElement
      // Skips elements that contain text, as their text nodes are visited themselves. Of the
      // others only empty paragraphs and pictures are kept, because they take up room.
      if (!element || (node instanceof Element && (node.textContent || !node.matches('p, img')))) continue
      const box = element.getBoundingClientRect()
      const style = getComputedStyle(element)
      looks.push({
        piece: node.textContent || element.localName,
        place: [box.left - left, box.top - top, box.width, box.height].map(Math.round),
        font: [style.fontSize, style.fontWeight, style.fontStyle, style.lineHeight, style.textDecorationLine],
        colours: [style.color, style.backgroundColor],
        align: style.textAlign,
      })
    }
    return looks
  })

test('a formatted post looks to its readers as it does in the editor', async ({
  page,
  secondPage,
  sandbox,
  openCommunity,
}) => {
  const body = page.getByRole('textbox', { name: '请输入正文' })
  await openCommunity('user/publish/publish')
  await page.getByPlaceholder('请输入标题').fill('云顶山日出路书')
  // The event is made by hand with its own data, so the test does not depend on the system's
  // clipboard.
  await body.evaluate((field, html) => {
    const clipboardData = new DataTransfer()
    clipboardData.setData('text/html', html)
    field.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }))
  }, everyFormat + pasted)
  // Until the picture has loaded its height may be missing, and all that stands below it would be
  // measured too high.
  await expect(body.locator('img')).toHaveJSProperty('complete', true)
  const written = await looksOf(body)
  const lookOf = (piece: string) => written.find((look) => look.piece === piece)
  expect(lookOf('big')).toMatchObject({ font: expect.arrayContaining(['22px', '600']) })
  expect(lookOf('red')).toMatchObject({ colours: expect.arrayContaining(['rgb(201, 37, 45)']) })
  // The font called normal must equal that of text without any style.
  expect(lookOf('normal')?.font).toEqual(lookOf('出发')?.font)
  expect(lookOf('粘贴')).toMatchObject({ font: lookOf('出发')?.font, colours: lookOf('出发')?.colours })

  await tap(page, '全屏编辑')
  await topPage(page).getByText('red', { exact: true }).tap()
  await tap(page, '文字样式')
  // The tool has to recognise the colour at the caret, also after the text has moved to the
  // full-screen editor.
  await expect(button(page, '红色')).toHaveAttribute('aria-pressed', 'true')
  await tap(page, '完成')
  await tap(page, '返回')

  await tap(page, '发 布')
  await tap(page, '确定')
  await expect(page.getByText('发布成功')).toBeVisible()
  const query = { id: newestPost(sandbox)!.id }
  await openCommunity('packageA/post-page/post-page', { query, page: secondPage, account: '13800000002' })
  const read = topPage(secondPage).locator('.post-text').first()
  await read.locator('img').scrollIntoViewIfNeeded()
  await expect(read.locator('img')).toHaveJSProperty('complete', true)
  // Compares every piece, its place rounded to pixels, its font, colours and alignment. A piece
  // that is missing or additional fails as well.
  expect(await looksOf(read)).toEqual(written)
  await snap(secondPage, 'formatted post')
})

test('a short post without pictures and board is free, and open to everybody', async ({
  page,
  secondPage,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('user/publish/weibo')
  await page.getByPlaceholder('分享这一刻的想法').fill('　　五点出发\n\n山顶见')
  await tap(page, '选择版块')
  await tap(page, /^改装/)
  await tap(page, '图文')
  await tap(page, '更多设置')
  await tap(page, /^访问权限/)
  await choose(page, '版块成员')
  await tap(page, /^付费设置/)
  await topPage(page).getByRole('switch').first().tap()
  await topPage(page).getByRole('switch').nth(1).tap()
  await page.getByLabel('输入数额').fill('5')
  await tap(page, '确定')
  await tap(page, '返回')
  // The access and the price were set while a board was chosen. Removing it must open the post to
  // everybody and, as the reader's page shows below, drop the price.
  await tap(page, /^移除改装/)
  await expect(page.getByText('现在所有人可见')).toBeVisible()
  // Two seconds in which the editor is left. A post on its way must not raise the question whether
  // to save it.
  sandbox.next({ path: SEND, fault: 'late', ms: 2000 })
  await tap(page, '发布')
  await tap(page, '确定')
  await tap(page, '返回')
  await expect(page.getByText('保存内容再退出')).toHaveCount(0)
  await expect(page.getByText('发布成功')).toBeVisible()

  const query = { id: newestPost(sandbox)!.id }
  await openCommunity('packageA/post-page/post-page', { query, page: secondPage, account: '13800000002' })
  // The two paragraphs are read as one text without a break between them.
  await expect(topPage(secondPage).locator('.post-text').first()).toHaveText('　　五点出发山顶见')
  await expect(secondPage.getByRole('button', { name: /^支付/ })).toHaveCount(0)
})

test('a member who has to join a board first finds the text again', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const [rider] = riders(sandbox.world).all
  const uid = rider?.userId ?? ''
  // Takes the rider out of all boards, so that the picker has none to offer and asks to join.
  boards(sandbox.world).forEach(({ members }) => members.delete(uid))
  // Joins a board in the world itself and not through the page, which then has to find out on its
  // own.
  const letIn = (name: string) =>
    boards(sandbox.world)
      .find((board) => board.name === name)
      ?.members.add(uid)
  await openCommunity('user/publish/weibo')
  await page.getByPlaceholder('分享这一刻的想法').fill('五点出发')
  await tap(page, '选择版块')
  await tap(page, '前往加入')
  await expectPage(page, 'pages/forum-page/classify-third')
  letIn('骑行')
  // Going back has to ask for the boards again, or 骑行 would be missing. The same holds one level
  // deeper for 改装.
  await page.goBack()
  await page.getByRole('button', { name: /^骑行/ }).tap()
  await expectPage(page, 'user/publish/classify')
  letIn('改装')
  await page.goBack()
  await expect(page.getByRole('button', { name: /^改装/ })).toBeVisible()
  await page.goBack()
  await expect(page.getByPlaceholder('分享这一刻的想法')).toHaveValue('五点出发')
})

test('a member whose session has expired is asked to log in, not to join boards again', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('user/publish/weibo')
  // Set once the editor is open, so that it is the choice of a board that meets the lapsed login.
  // An empty list of boards would look like a member who has joined none.
  sandbox.situation('login lapsed')
  await tap(page, '选择版块')
  await expect(button(page, '去登录')).toBeVisible()
})

test('a post is left while it is on its way, and one that never arrives comes back', async ({
  page,
  sandbox,
  openCommunity,
  expectedErrors,
}) => {
  expectedErrors.push(/sendThread/)
  const text = page.getByPlaceholder('分享这一刻的想法')
  // Leaves while the request is still running and opens the editor anew. It must be empty, or the
  // text on its way could be sent a second time.
  const publishAndLeave = async () => {
    await tap(page, '发布')
    await tap(page, '确定')
    await tap(page, '返回')
    await expectPage(page, 'packageB/publish/publish-select')
    await tap(page, '发动态')
    await expect(text).toHaveValue('')
  }
  await openCommunity('packageB/publish/publish-select')
  await tap(page, '发动态')
  await text.fill('五点出发')
  // Long enough to leave, return and begin the next text before the answer comes.
  sandbox.next({ path: SEND, fault: 'late', ms: 3000 })
  await publishAndLeave()
  await text.fill('山顶见')
  // The success belongs to the earlier post, so it must not take the member out of the editor or
  // touch the new text.
  await expect(page.getByText('发布成功')).toBeVisible()
  await expectPage(page, 'user/publish/weibo')
  expect(posts(sandbox.world).all[0]).toMatchObject({ paragraphs: ['五点出发'] })

  await saveDraft(page)
  await expect(page.getByText('保存草稿成功')).toBeVisible()
  // Breaks off one request after three seconds, by which time the editor has been left. Later
  // requests pass again.
  await page.route(`**${SEND}*`, (route) => setTimeout(() => void route.abort(), 3000), { times: 1 })
  await publishAndLeave()
  await expect(page.getByText('发布未完成，内容已保留在编辑器中')).toBeVisible()
  await tap(page, '返回')
  await tap(page, '发动态')
  // The lost text comes back when the editor is opened the next time.
  await expect(text).toHaveValue('山顶见')

  // The upload never ends, so saving has to wait for it. Going back during this wait must still
  // offer to leave without saving.
  await page.route('**/uploadPicture*', () => {})
  await addPicture(page, 'lake.png')
  await tap(page, '返回')
  await choose(page, '保存')
  await expect(page.getByRole('status').getByText('请稍后..')).toBeVisible()
  await page.goBack()
  await choose(page, '不保存')
  await expectPage(page, 'packageB/publish/publish-select')
})

test('what is corrected after a lost answer is stored once, as a draft and as a post', async ({
  page,
  sandbox,
  openCommunity,
  expectedErrors,
}) => {
  expectedErrors.push(/sendThread/)
  const text = page.getByPlaceholder('分享这一刻的想法')
  const [rider] = riders(sandbox.world).all
  const before = posts(sandbox.world).all.length
  await openCommunity('user/publish/weibo')
  await text.fill('五点出法')
  // The draft is taken in, but its answer can't be read. The editor therefore has to treat the
  // corrected text as the same draft.
  sandbox.next({ path: SEND, fault: 'malformed' })
  await saveDraft(page)
  await expect(page.getByText(/网络/)).toBeVisible()
  await text.fill('五点出发')
  await saveDraft(page)
  await expect(page.getByText('保存草稿成功')).toBeVisible()
  // An array must match in length too, so a second draft with the misspelt text would fail here.
  expect(drafts(sandbox.world).of(rider?.userId ?? '')).toMatchObject([{ fields: { content: '五点出发' } }])

  await text.fill('六点出法')
  sandbox.next({ path: SEND, fault: 'malformed' })
  await tap(page, '发布')
  await choose(page, '确定')
  await expect(page.getByText(/网络/)).toBeVisible()
  // The member's rights arrive 8 seconds after the reload, while the text is already being
  // corrected and published.
  sandbox.next({ path: '/agapi/user/getUserPower', fault: 'late', ms: 8000 })
  // The link to the post that may be stored already must outlive the reload, or the correction
  // would become a second post.
  await page.reload()
  await expect(text).toHaveValue('六点出法')
  await text.fill('六点出发')
  await tap(page, '发布')
  await choose(page, '确定')
  await expect(page.getByText('发布成功')).toBeVisible()
  // Exactly one more than at the start, although two requests were sent.
  expect(posts(sandbox.world).all).toHaveLength(before + 1)
  expect(newestPost(sandbox)).toMatchObject({ paragraphs: ['六点出发'] })
})

test('the next step of a questionnaire loads before it is asked for', async ({ page, openCommunity }) => {
  // Awaited from before the page opens, and no tap follows: opening the first step alone must
  // cause the request.
  const nextStep = page.waitForRequest(/ProblemListPage/)
  await openCommunity('user/publish/questionnaire/questionnaire')
  await nextStep
})

test('a short post reaches the feed also of who has left its editor early', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('pages/index/index')
  await tap(page, '发布')
  await choose(page, '动态')
  await page.getByPlaceholder('分享这一刻的想法').fill('五点出发')
  // The post is stored only after the feed is back on the screen, which must then show it without
  // being reloaded.
  sandbox.next({ path: SEND, fault: 'late', ms: 2000 })
  await tap(page, '发布')
  await choose(page, '确定')
  await tap(page, '返回')
  await expectPage(page, 'pages/index/index')
  await expect(pane(page).getByText('五点出发')).toBeVisible()
})

test('pictures that were picked for a post never reach another one', async ({
  page,
  phone,
  openCommunity,
}) => {
  await openCommunity('packageA/forum-detail/index', { query: { fid: 345 } })
  await page.route(/\/ClassPickerPage/, (route) => setTimeout(() => route.continue(), 1500))
  await tap(page, '发布')
  // The picture is picked before the board is chosen, so it has to be kept for the editor that
  // would come next.
  await pickFile(page, '动态', 'sunrise.png')
  // Left before it has loaded.
  await expectPage(page, 'user/publish/classify')
  await page.goBack()
  await expectPage(page, 'packageA/forum-detail/index')
  // Opens another board by way of the phone and not by a link on the page.
  await phone(({ pages }) => pages.show('packageA/forum-detail/normal?fid=346'))
  await tap(page, '发布')
  await choose(page, '动态')
  await tap(page, '图文')
  await expectPage(page, 'user/publish/weibo')
  await addPicture(page, 'lake.png')
  await expect(page.getByText('请稍后..')).toBeHidden()
  // Just the picture added here may be listed; a second one would be left over from the post given
  // up above.
  await expect(page.getByRole('button', { name: /^图片/ })).toHaveCount(1)
})
