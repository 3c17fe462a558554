/*
 * Follows a member through their card, photos, follows, blacklist, account security and
 * certification. Most steps act on the topmost page through the small tap helpers, and check what
 * the member then sees. The sandbox plays the server: its world is read for sent codes and stored
 * accounts, is changed to imitate another device, and makes chosen requests fail or come late.
 * Such a fault has to be set before the step that sends the request. Where two devices matter, a
 * second browser page opens the same screen before or after the first one saves.
 */
import type { Page } from '@playwright/test'
import type { Sandbox } from '../sandbox/server'
import { identities } from '../sandbox/world/community/identities'
import { members } from '../sandbox/world/community/members'
import { postbox } from '../sandbox/world/postbox'
import { riders } from '../sandbox/world/riders'
import { expect, test } from './fixtures'
import { topPage } from './openPage'
import { atRest } from './rest'
import { snap } from './sheets/snap'
import { choose, expectPage, logInAgain, swipe } from './steps'

/**
 * With a string the whole name must match, so 关注 finds neither 已关注 nor 互相关注. A regular expression
 * ignores exact, which is why names that also carry a value or a count are given as patterns.
 */
const button = (page: Page, name: string | RegExp) => topPage(page).getByRole('button', { name, exact: true })
/**
 * Takes the first match, so in a list this acts on the topmost row that has such a button.
 */
const tap = (page: Page, name: string | RegExp) => button(page, name).first().tap()

async function addPicture(page: Page): Promise<void> {
  // Both waits begin before the tap and are awaited later; started after it, they could miss the
  // event. The last await returns once the upload is answered, so a save that follows doesn't
  // overtake it.
  const chooser = page.waitForEvent('filechooser')
  const upload = page.waitForResponse('**/uploadPicture*')
  await tap(page, '添加图片')
  await (await chooser).setFiles('public/static/img/logo.png')
  await upload
}

/** A bitmap with one bit for each pixel. */
function blackPicture(width: number, height: number): Buffer {
  // The 62 bytes are a file header of 14, an info header of 40 and two palette entries of 4. Rows
  // are padded to 32 bits: 4000 pixels take 125 * 4 = 500 bytes, so 3000 rows make 1,500,062 bytes
  // in all. The buffer starts zeroed, which leaves both palette colours and all pixels black.
  const picture = Buffer.alloc(62 + Math.ceil(width / 32) * 4 * height)
  picture.write('BM')
  // Little-endian header fields at their fixed offsets: file size, start of the pixels, size of
  // the info header, width, height, then one plane and one bit per pixel. The remaining fields
  // stay zero, which also means no compression.
  picture.writeUInt32LE(picture.length, 2)
  picture.writeUInt32LE(62, 10)
  picture.writeUInt32LE(40, 14)
  picture.writeInt32LE(width, 18)
  picture.writeInt32LE(height, 22)
  picture.writeUInt16LE(1, 26)
  picture.writeUInt16LE(1, 28)
  return picture
}

async function typeCode(page: Page, { world }: Sandbox, to: string): Promise<void> {
  await tap(page, '获取验证码')
  // The button loses this name after the tap. Waiting for that keeps the postbox from being read
  // too early.
  await expect(button(page, '获取验证码')).toHaveCount(0)
  // Looks from the end, since the same receiver may have been sent an earlier code, and by
  // receiver, since one test asks for codes to several.
  const code = postbox(world).sent.findLast((entry) => entry.to === to)?.code ?? ''
  await topPage(page)
    .getByRole('textbox', { name: /验证码/ })
    .fill(code)
}

test('a member edits their card, follows a fan back, and leaves nothing behind', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('pages/user/index')
  await tap(page, /山野的风/)
  await tap(page, '编辑资料')
  await tap(page, /^我的照片/)
  await addPicture(page)
  await expect(topPage(page).getByText('我的照片（4/9）')).toBeVisible()
  await tap(page, '保存')
  await expect(button(page, /4\/9/)).toBeVisible()

  // The first text brings up a dialog instead of being saved. Confirming it leaves the text box
  // open, so the second text replaces the first there.
  await tap(page, /^简介/)
  await topPage(page).getByRole('textbox').fill('周末办证')
  await tap(page, '保存')
  await choose(page, '好的')
  await topPage(page).getByRole('textbox').fill('周末跑山')
  await tap(page, '保存')
  await expect(button(page, /4\/9/)).toBeVisible()
  await tap(page, '返回')
  await topPage(page).getByRole('tab', { name: '关于我' }).tap()
  await expect(topPage(page).getByText('周末跑山')).toBeVisible()
  await expect(button(page, /^照片/)).toHaveCount(4)
  await button(page, '照片 4').scrollIntoViewIfNeeded()
  await snap(page, 'own card')

  await tap(page, /粉丝$/)
  // count() doesn't wait, so the list has to be there before the baseline is taken.
  await expect(button(page, '关注').first()).toBeVisible()
  // The number that the next steps are measured against: a refused follow must leave it as it is,
  // and a follow that is then taken back must return to it.
  const mutual = await button(page, '互相关注').count()
  sandbox.next({ path: '/agapi/user/follow', fault: 'refused' })
  await tap(page, '关注')
  await expect(page.getByText('系统繁忙，请稍后再试')).toBeVisible()
  await expect(button(page, '互相关注')).toHaveCount(mutual)
  await tap(page, '关注')
  await expect(page.getByText('关注成功')).toBeVisible()
  await tap(page, '互相关注')
  await choose(page, '确定')
  await expect(button(page, '互相关注')).toHaveCount(mutual)

  await tap(page, '返回')
  await expectPage(page, 'packageA/ucard/ucard')
  await tap(page, '返回')
  await tap(page, '设置')
  await tap(page, '隐私')
  await tap(page, '黑名单')
  // The answer can't be read, yet the row has to go: of the two blocked members one is left.
  sandbox.next({ path: '/agapi/user/blackList', fault: 'malformed' })
  await tap(page, '解除拉黑')
  await choose(page, '解除拉黑')
  await expect(button(page, '解除拉黑')).toHaveCount(1)
  await tap(page, '返回')
  await expectPage(page, 'packageA/conceal/conceal')
  await tap(page, '返回')
  await tap(page, '退出登录')
  await choose(page, '确定')
  await expect(button(page, /登录 \/ 注册/)).toBeVisible()
  await expect(button(page, '待付款')).toBeVisible()
  // Looks through the whole document, not just the top page, so the name may not linger on a page
  // below either.
  await expect(page.getByText('山野的风')).toHaveCount(0)
})

test('whoever is unfollowed stays in the list when somebody else is followed', async ({
  page,
  openCommunity,
}) => {
  await openCommunity('packageA/ucenter-list/page-follow')
  const rows = topPage(page).locator('.row')
  await rows.first().getByRole('button', { name: '已关注' }).tap()
  await choose(page, '确定')
  // The inner locator is looked up within each row, and the filter is evaluated anew at each use,
  // so it follows the rows as their buttons change.
  const unfollowed = rows.filter({ has: page.getByRole('button', { name: '关注', exact: true }) })
  await expect(unfollowed).toHaveCount(1)

  const suggested = topPage(page).getByRole('listitem').first()
  await suggested.getByRole('button', { name: '关注', exact: true }).tap()
  await expect(rows.filter({ hasText: '老周修车铺' })).toBeVisible()
  // The count is already 1 before the list settles. Checking again at rest catches a reload that
  // would drop the unfollowed row.
  await atRest(page)
  await expect(unfollowed).toHaveCount(1)
})

test('the people one follows stay under the finger when suggestions arrive above them', async ({
  page,
  openCommunity,
}) => {
  const topOfList = async () => (await topPage(page).locator('.row').first().boundingBox())?.y
  let before: number | undefined
  // Has to be in place before the page opens. The handler measures while the request is held back,
  // and boundingBox waits for a first row, so the suggestions can't arrive before the list has a
  // position to compare.
  await page.route('**/getRecommendedUserList*', async (route) => {
    before = await topOfList()
    await route.continue()
  })
  await openCommunity('packageA/ucenter-list/page-follow')
  await expect(topPage(page).getByText('岚峰官方')).toBeVisible()
  expect(await topOfList()).toBe(before)
})

test('whoever is unfollowed among the matches of a search is so in the list, too', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('packageA/ucenter-list/page-follow')
  const search = topPage(page).getByRole('searchbox')
  await search.fill('阿泽')
  await search.press('Enter')
  const rows = topPage(page).locator('.row')
  // Waits until the matches have replaced the full list; the tap below names no particular row and
  // needs exactly one button.
  await expect(rows).toHaveCount(1)
  await rows.getByRole('button', { name: '已关注' }).tap()
  await choose(page, '确定')
  await expect(rows.getByRole('button', { name: '关注', exact: true })).toBeVisible()

  // With the list request refused, the changed button can't come from a fresh answer, so the page
  // itself has to carry the unfollowing over from the matches.
  sandbox.next({ path: '/agapi/user/getMyFollowList', fault: 'refused' })
  await search.fill('')
  await expect(
    rows.filter({ hasText: '阿泽' }).getByRole('button', { name: '关注', exact: true }),
  ).toBeVisible()
})

test('a member blocks another, who stays blocked when it is asked again', async ({ page, openCommunity }) => {
  const block = async () => {
    await tap(page, '更多')
    await choose(page, '拉黑')
    await expect(page.getByText(/后，你不会再收到对方的消息/)).toBeVisible()
    await choose(page, '拉黑')
    await expect(page.getByText('已加入黑名单')).toBeVisible()
    // Waits for the message to go, or the second run of block() could take the first one's message
    // for its own.
    await expect(page.getByText('已加入黑名单')).toBeHidden()
  }
  await openCommunity('packageA/ucard/ucard', { query: { id: 200_003 } })
  await block()
  await block()
  await openCommunity('packageA/conceal/blacklist/blacklist')
  await expect(topPage(page).getByText('老周修车铺')).toBeVisible()
})

test('a member unblocks somebody while the answer for another is on its way', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('packageA/conceal/blacklist/blacklist')
  const unblock = button(page, '解除拉黑')
  await expect(unblock).toHaveCount(2)
  // The first answer is held for three seconds, so the second unblocking starts while it is under
  // way, and neither may bring the other row back.
  sandbox.next({ path: '/agapi/user/blackList', fault: 'late', ms: 3000 })
  // These locators are resolved at the tap, not here: last() is the other row whether or not the
  // first has gone by then.
  for (const row of [unblock.first(), unblock.last()]) {
    await row.tap()
    await choose(page, '解除拉黑')
    await expect(page.getByRole('dialog')).toBeHidden()
  }
  await expect(unblock).toHaveCount(0)
})

test('a name that is typed before the page knows the member stays', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('packageB/publish/edit-nickname')
  const name = page.getByRole('textbox')
  // Set after the first opening, so that it strikes the reload. The name is typed within the
  // delay, and the appearance of 2-12 shows that the configuration has arrived before the value is
  // checked.
  sandbox.next({ path: '/agapi/common/getInitConfig', fault: 'late', ms: 1500 })
  await page.reload()
  await name.fill('林间')
  await expect(page.getByText('2-12')).toBeVisible()
  await expect(name).toHaveValue('林间')
})

test('a name is checked by the rules of the site, also if those come late', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('packageB/publish/edit-nickname')
  sandbox.next({ path: '/agapi/common/getInitConfig', fault: 'late', ms: 1500 })
  await page.reload()
  await page.getByRole('textbox').fill('林间')
  // Tapped while the rules may still be on their way; the save has to wait for them rather than
  // fail.
  await page.getByRole('button', { name: '保存' }).tap()
  await expect(page.getByText('保存成功')).toBeVisible()
})

test("the bio can't be typed on while it is being saved, since that would be lost", async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('packageA/ucard/ucard-edit')
  await tap(page, /^简介/)
  await topPage(page).getByRole('textbox').fill('周末跑山')
  sandbox.next({ path: '/agapi/user/editUserCardInfo', fault: 'late', ms: 1500 })
  await tap(page, '保存')
  // Sends plain key presses to whatever has the focus. fill() would wait for an editable field and
  // so miss the moment that matters.
  await page.keyboard.type('，平时通勤')
  // includeHidden finds the field even if it has left the accessibility tree during the save.
  await expect(topPage(page).getByRole('textbox', { includeHidden: true })).toHaveValue('周末跑山')
  await expect(button(page, /^简介/)).toBeVisible()
})

test('the profile shows the bio that was saved last, on this device or another', async ({
  page,
  sandbox,
  openCommunity,
  expectedErrors,
}) => {
  // The aborted requests below are reported by the browser as ERR_FAILED, which would otherwise
  // count as an unexpected error.
  expectedErrors.push(/ERR_FAILED/)
  const { rider } = await openCommunity('packageA/ucard/ucard')
  // Changes the stored bio behind the page's back, as another device would; the card that is
  // already open still holds the old one.
  members(sandbox.world).of(rider).signature = '平时通勤'
  await tap(page, '编辑资料')
  await expect(topPage(page).getByText('平时通勤')).toBeVisible()

  await tap(page, /^简介/)
  await topPage(page).getByRole('textbox').fill('周末跑山')
  const CARD = '**/agapi/user/userCard*'
  // The card is cut off only from the moment the save is sent, and before the save goes on.
  // Earlier reads get through, while the one after the save fails and leads to the retry button.
  await page.route('**/editUserCardInfo*', async (route) => {
    await page.route(CARD, (card) => card.abort())
    await route.continue()
  })
  await tap(page, '保存')
  await expect(button(page, '重试')).toBeVisible()
  await page.unroute(CARD)
  await tap(page, '重试')
  await expect(topPage(page).getByText('周末跑山')).toBeVisible()
})

test('the profile shows a bio that was saved, although the answer got lost', async ({
  page,
  sandbox,
  openCommunity,
  expectedErrors,
}) => {
  expectedErrors.push(/ERR_EMPTY_RESPONSE/)
  await openCommunity('packageA/ucard/ucard')
  await tap(page, '编辑资料')
  await tap(page, /^简介/)
  await topPage(page).getByRole('textbox').fill('周末跑山')
  // The save takes effect and only its answer is lost, as the bio on the later pages shows. The
  // fault covers repeated attempts too, so that the error message is reached.
  sandbox.next({ path: '/agapi/user/editUserCardInfo', fault: 'lost', times: 9 })
  await tap(page, '保存')
  await expect(page.getByText('网络连接失败，请稍后重试')).toBeVisible()
  await tap(page, '返回')
  await expect(topPage(page).getByText('周末跑山')).toBeVisible()
  await tap(page, '返回')
  await topPage(page).getByRole('tab', { name: '关于我' }).tap()
  await expect(topPage(page).getByText('周末跑山')).toBeVisible()
})

for (const field of ['简介', '我的照片']) {
  test(`${field} can be saved after a photo was removed on another device`, async ({
    page,
    secondPage,
    openCommunity,
  }) => {
    await openCommunity('packageA/ucard/ucard-edit')
    await tap(page, new RegExp(`^${field}`))
    // The editor must have loaded the three old photos before the other device removes one. Saving
    // from that outdated state has to give 2/9, not bring the third back.
    await expect(button(page, '保存')).toBeVisible()

    await openCommunity('packageB/publish/edit-photo', { page: secondPage })
    await tap(secondPage, '移除图片')
    await choose(secondPage, '确定')
    await tap(secondPage, '保存')
    await expect(secondPage.getByText('保存成功')).toBeVisible()

    await tap(page, '保存')
    await expect(button(page, /2\/9/)).toBeVisible()
  })
}

test('saving the photos keeps one that was added on another device', async ({
  page,
  secondPage,
  openCommunity,
}) => {
  // Both devices start from the same three photos. One adds a fourth, the other removes one of the
  // three: 3 + 1 - 1 = 3. Sending the first page's own list as it stands would leave 2.
  for (const each of [page, secondPage]) await openCommunity('packageB/publish/edit-photo', { page: each })
  await addPicture(secondPage)
  await tap(secondPage, '保存')
  await expect(secondPage.getByText('保存成功')).toBeVisible()

  await tap(page, '移除图片')
  await choose(page, '确定')
  await tap(page, '保存')
  await expect(page.getByText('保存成功')).toBeVisible()
  await openCommunity('packageB/publish/edit-photo', { page: secondPage })
  await expect(topPage(secondPage).getByRole('button', { name: '移除图片' })).toHaveCount(3)
})

test('a photo that was just saved can be removed again, where no page lies below', async ({
  page,
  openCommunity,
}) => {
  const photos = topPage(page).getByRole('button', { name: '移除图片' })
  // Waits for the message to appear and to go, so that the second save can't be confirmed by the
  // message of the first.
  const save = async () => {
    await tap(page, '保存')
    await expect(page.getByText('保存成功')).toBeVisible()
    await expect(page.getByText('保存成功')).toBeHidden()
  }
  await openCommunity('packageB/publish/edit-photo')
  // After the reload this page has none below it to return to. The save therefore stays here, and
  // the removal goes on with the photos it left.
  await page.reload()
  await expect(photos).toHaveCount(3)
  await addPicture(page)
  await save()
  await photos.last().tap()
  await choose(page, '确定')
  await save()
  await page.reload()
  await expect(photos).toHaveCount(3)
})

test('a new photo that was removed on another device does not come back with the next save', async ({
  page,
  secondPage,
  openCommunity,
}) => {
  await openCommunity('packageB/publish/edit-photo')
  await page.reload()
  await addPicture(page)
  await tap(page, '保存')
  await expect(page.getByText('保存成功')).toBeVisible()

  await openCommunity('packageB/publish/edit-photo', { page: secondPage })
  const photos = topPage(secondPage).getByRole('button', { name: '移除图片' })
  await expect(photos).toHaveCount(4)
  await photos.last().tap()
  await choose(secondPage, '确定')
  await tap(secondPage, '保存')
  await expect(secondPage.getByText('保存成功')).toBeVisible()

  // The first device still remembers its four photos, though three are stored now. Its old message
  // has to be gone before the unchanged page is saved again, as the next check looks for the same
  // words.
  await expect(page.getByText('保存成功')).toBeHidden()
  await tap(page, '保存')
  await expect(page.getByText('保存成功')).toBeVisible()
  await openCommunity('packageB/publish/edit-photo', { page: secondPage })
  await expect(photos).toHaveCount(3)
})

test('a photo for the background of the card is made smaller before it is sent', async ({
  page,
  openCommunity,
}) => {
  await openCommunity('pages/user/index')
  const chooser = page.waitForEvent('filechooser')
  // Waits for the request rather than the response, because the size of the sent body is what
  // counts.
  const upload = page.waitForRequest('**/uploadUserBackground*')
  await tap(page, '更换背景')
  const photo = { name: 'ride.bmp', mimeType: 'image/bmp', buffer: blackPicture(4000, 3000) }
  await (await chooser).setFiles(photo)
  // The picture has about 1.5 million bytes, so sending it unchanged would exceed the limit
  // threefold. A request without a body fails here too.
  expect((await upload).postDataBuffer()?.length).toBeLessThan(500_000)
  await expect(page.getByText('上传成功')).toBeVisible()
})

test('the own card no longer counts a post that was deleted on it', async ({ page, openCommunity }) => {
  await openCommunity('packageA/ucard/ucard')
  await expect(button(page, /^10\s*发布$/)).toBeVisible()
  // Limited to the tab panel, so that the menu belongs to a post and not to the card itself.
  await topPage(page).getByRole('tabpanel').getByRole('button', { name: '更多' }).first().tap()
  await choose(page, '删除')
  await choose(page, '确定')
  await expect(button(page, /^9\s*发布$/)).toBeVisible()
})

test('a post that is pinned to the profile moves to the top of the own card', async ({
  page,
  openCommunity,
}) => {
  await openCommunity('packageA/ucard/ucard')
  const posts = topPage(page).getByRole('tabpanel').getByRole('article')
  await swipe(page, [180, 600], [180, 200])
  // Rows take no taps until the list has come to rest.
  await atRest(page)
  await posts.filter({ hasText: '原厂后视镜' }).getByRole('button', { name: '更多' }).tap()
  await choose(page, '主页置顶')
  await expect(posts.first()).toContainText('原厂后视镜')
})

test('a member changes the phone number, and the password by e-mail', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  // Opens the password page directly, without a code having been checked, which must not let a
  // password through.
  await openCommunity('packageA/adminsafe/edit', { query: { phone: '138****0001' } })
  await topPage(page).getByPlaceholder('新密码').fill('without-a-code')
  await tap(page, '完成')
  await expect(page.getByText('请先完成安全验证')).toBeVisible()

  await openCommunity('packageA/adminsafe/index')
  await tap(page, /^手机号/)
  await topPage(page).getByRole('textbox', { name: '验证码' }).fill('000000')
  await tap(page, '完成')
  await expect(page.getByText('验证码错误')).toBeVisible()
  await typeCode(page, sandbox, '13800000001')
  await tap(page, '完成')
  await expectPage(page, 'packageA/adminsafe/bindinfo')
  // as the contacts copy it
  await topPage(page).getByPlaceholder('请输入手机号码').fill('+86 139 0000 0077')
  // The code is looked up under the bare eleven digits, so this works only if the page has dropped
  // the prefix and the spaces.
  await typeCode(page, sandbox, '13900000077')
  // The number is bound all the same.
  sandbox.next({ path: '/agapi/user/getBindAccount', fault: 'malformed' })
  await tap(page, '完成')
  await expect(button(page, /139\*{4}0077/)).toBeVisible()

  await tap(page, '修改密码')
  await tap(page, '邮箱验证')
  await typeCode(page, sandbox, 'wind@example.com')
  await tap(page, '完成')
  await topPage(page).getByPlaceholder('新密码').fill('a-longer-password-2026')
  await tap(page, '完成')
  await expectPage(page, 'user/login-reg/ophonelogin')
  // Found under the new number, which shows that both the binding and the password were stored.
  expect(riders(sandbox.world).byAccount('13900000077')?.password).toBe('a-longer-password-2026')
})

test('who goes back a step while a number is being bound needs no further check', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('packageA/adminsafe/index')
  await tap(page, /^手机号/)
  await typeCode(page, sandbox, '13800000001')
  await tap(page, '完成')
  await topPage(page).getByPlaceholder('请输入手机号码').fill('13900000077')
  await typeCode(page, sandbox, '13900000077')
  // A member who stays the same needs no new session.
  const body = { code: 200, msg: 'ok', data: { info: '绑定成功' } }
  // The two seconds leave time to go back while the binding is under way. The given body replaces
  // the usual answer and carries no session.
  sandbox.next({ path: '/agapi/user/checkVerifyBind', fault: 'late', ms: 2000, body })
  await tap(page, '完成')
  await tap(page, '返回')
  // Going back lands on the check of the old number. Once the late answer is in, the page with the
  // new number has to follow without another code.
  await expectPage(page, 'packageA/adminsafe/checkphone')
  await expect(button(page, /139\*{4}0077/)).toBeVisible()
})

test('a member gets certified, and cancels the account', async ({ page, sandbox, openCommunity }) => {
  await openCommunity('packageC/renzheng/index')
  await tap(page, /^认证车主/)
  await tap(page, '立即申请')
  await topPage(page).getByPlaceholder('请输入真实姓名').fill('林风')
  await tap(page, '提交')
  await expect(page.getByText('请选择车型')).toBeVisible()
  await tap(page, /^车型/)
  await choose(page, '确定')
  await addPicture(page)
  await snap(page, 'application filled in')
  await tap(page, '提交')
  await expect(page.getByText('资料提交成功')).toBeVisible()
  await snap(page, 'application sent')
  // Approved between sending and going back, so the page below has to ask for the state again when
  // it reappears.
  sandbox.situation('certifications approved')
  await tap(page, '返回')
  await expect(button(page, '已认证')).toBeDisabled()

  await openCommunity('packageA/account/cancellation')
  await tap(page, '同意协议')
  await typeCode(page, sandbox, '13800000001')
  await tap(page, '确认注销')
  await expect(page.getByText('请先阅读《注销须知》')).toBeVisible()
  await topPage(page).getByRole('checkbox').check()
  // The account is gone although the answer is unreadable: the page has to log out, and the
  // sandbox no longer knows the number.
  sandbox.next({ path: '/agapi/user/unbindAccount', fault: 'malformed' })
  await tap(page, '确认注销')
  await expect(page.getByText('账号已注销')).toBeVisible()
  await expect(button(page, /登录 \/ 注册/)).toBeVisible()
  expect(riders(sandbox.world).byAccount('13800000001')).toBeUndefined()
})

test('the agreements open from the page about the site, also while their list is refused', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  // Set before the page opens, as the list may be asked for right away. The text of the agreement
  // must not depend on it.
  sandbox.next({ path: '/agapi/common/getUserProtocol', fault: 'refused' })
  await openCommunity('packageA/about-us/about-us')
  await tap(page, '《隐私协议》')
  await expect(page.getByText(/^位置信息/)).toBeVisible()
})

test('in December, a member can be free for a call in January', async ({ page, openCommunity }) => {
  // The clock is set before the page loads, so that the choices are built from 30 December. One
  // step down in the first wheel then has to end in 2027.
  await page.clock.setSystemTime('2026-12-30T10:00:00+08:00')
  await openCommunity('packageC/renzheng/form', { query: { id: 2 } })
  await tap(page, /^方便沟通的时间/)
  await page.getByRole('dialog').getByRole('spinbutton').first().press('ArrowDown')
  await choose(page, '确定')
  await expect(button(page, /^方便沟通的时间.*2027-/)).toBeVisible()
})

test('who looks for the code in another app can type it afterwards', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const leaveApp = (hidden: boolean) =>
    page.evaluate((hidden) => {
      // An own property hides the browser's value. It has to be configurable, or the second call,
      // with the opposite value, would throw.
      Object.defineProperty(document, 'hidden', { configurable: true, value: hidden })
      document.dispatchEvent(new Event('visibilitychange'))
    }, hidden)
  await openCommunity('packageC/renzheng/detail', {
    query: { id: 1 },
    situations: ['no phone number bound'],
  })
  await tap(page, '去完成')
  await topPage(page).getByPlaceholder('请输入手机号').fill('13900000077')
  // Half a second is enough to leave the app first, so the answer arrives while the page counts as
  // hidden. The step to the code page must still happen after the return.
  sandbox.next({ path: '/agapi/user/getVerifyCodeBind', fault: 'late', ms: 500 })
  await tap(page, '获取验证码')
  await leaveApp(true)
  await expect(page.getByText('验证码已发送')).toBeVisible()
  await leaveApp(false)

  await expectPage(page, 'packageA/account/verify')
  await topPage(page)
    .getByRole('textbox')
    .fill(postbox(sandbox.world).sent.at(-1)?.code ?? '')
  await expectPage(page, 'packageC/renzheng/detail')
  await expect(button(page, '立即申请')).toBeEnabled()
})

test('an account that was unlinked shows so, although the answer got lost', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('packageA/adminsafe/index')
  await tap(page, /^钉钉/)
  // Set after the first tap, as the request goes out with the confirmation. The unlinking itself
  // succeeds.
  sandbox.next({ path: '/agapi/user/unbindOtherLogin', fault: 'malformed' })
  await choose(page, '确定')
  await expect(button(page, /钉钉\s*未绑定/)).toBeVisible()
})

test('WeCom is bound only by an authorisation that the member began', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  // A valid code of somebody else, handed over in the address of the page. It must neither bind by
  // itself nor be used when the member starts their own authorisation.
  const foreignCode = identities(sandbox.world).grant('qy_weixin', 'somebody')
  await openCommunity('packageA/adminsafe/index', {
    account: '13800000002',
    situations: ['registration closed'],
    query: { code: foreignCode },
  })
  await tap(page, /企业微信\s*未绑定/)
  await page.getByRole('link', { name: '允许（新用户）' }).tap()
  await expect(button(page, /企业微信\s*周末骑士/)).toBeVisible()
  expect(identities(sandbox.world).riderOf('qy_weixin', 'somebody')).toBeUndefined()
})

test('a search for a school outlives a lapsed session', async ({ page, sandbox, openCommunity }) => {
  await openCommunity('packageB/publish/people-search')
  await tap(page, '按单位')
  await choose(page, '按学校')
  await page.getByRole('searchbox').fill('大学')
  // The session ends after the text was typed. After the new login the matches have to appear
  // without a second tap on the search button.
  sandbox.situation('login lapsed')
  await tap(page, '搜索')
  await tap(page, '去登录')
  await logInAgain(page, sandbox)
  await tap(page, /^浙江大学/)
  await expectPage(page, 'packageB/publish/people-scope')
})
