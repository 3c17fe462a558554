/*
 * Takes visitors through the community's login and registration (SMS code, password, carrier,
 * Apple, WeChat, WeCom, DingTalk) and checks where each path ends. Tests mostly start with
 * openCommunity as a guest, then steer the backend through world settings, named situations or
 * sandbox.next, which prepares the answer for one path. SMS codes are read back from the sandbox's
 * postbox, so a code must have been sent before lastCode runs. The outcome is judged by the page
 * reached, what localStorage holds and, in places, the sandbox's own records. Blocks that need
 * another app's browser set phoneState for their tests.
 */
import type { Page } from '@playwright/test'
import { sampleOrder } from '../sandbox/community/payments'
import type { Sandbox } from '../sandbox/server'
import { identities, KNOWN } from '../sandbox/world/community/identities'
import { initConfig } from '../sandbox/world/community/initConfig'
import { invitedBy } from '../sandbox/world/community/invitations'
import { postbox } from '../sandbox/world/postbox'
import { riders } from '../sandbox/world/riders'
import { expect, test } from './fixtures'
import { topPage } from './openPage'
import { atRest } from './rest'
import { snap } from './sheets/snap'
import { button, expectPage, expectText, logInAgain } from './steps'

const LOGIN = 'user/login-reg/ophonelogin'
const RETURN_TO = '/user/login-reg/encounter-problems'
/**
 * Logged out, with a return page already stored, so that a finished login has a known place to go.
 * expectMember checks for exactly that address.
 */
const guest = { guest: true, storage: { loginRedirectUrl: RETURN_TO } }

const field = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true })
/**
 * Reads the newest message once and does not wait. With nothing sent it gives an empty string,
 * which the password test uses to show that a missed puzzle sends no code.
 */
const lastCode = (sandbox: Sandbox) => postbox(sandbox.world).sent.at(-1)?.code ?? ''
const agree = (page: Page) => page.getByRole('checkbox', { name: /已阅读并同意/ }).check()

/**
 * The address comes first because it is awaited, while localStorage is read just once. Read
 * earlier, the user info could still be missing.
 */
async function expectMember(page: Page, nickname: string): Promise<void> {
  await expect(page).toHaveURL(new RegExp(`${RETURN_TO}$`))
  expect(await page.evaluate(() => localStorage.getItem('web:userInfo'))).toContain(nickname)
}

/**
 * Drags the slider until its middle meets the middle of the hole. With a hole at x 200 and 40 wide
 * the release is at 220, and missPx -30 makes it 190. byPiece takes hold at the height of the
 * hole, on the picture, instead of on the handle.
 */
async function slide(page: Page, { missPx = 0, byPiece = false } = {}): Promise<void> {
  const handle = page.getByRole('slider')
  // Hovering waits until the handle is visible and has stopped moving. The boxes below are
  // measured once, so a puzzle still sliding into place would give stale positions.
  await handle.hover()
  const from = (await handle.boundingBox())!
  const hole = (await page.getByRole('img', { name: '拼图缺口' }).boundingBox())!
  const y = (byPiece ? hole.y : from.y) + from.height / 2
  await page.mouse.move(from.x + from.width / 2, y)
  await page.mouse.down()
  // The steps send moves in between, so the page sees a drag and not one jump.
  await page.mouse.move(hole.x + hole.width / 2 + missPx, y, { steps: 4 })
  await page.mouse.up()
}

test('a guest registers with an invite code, completes the profile and lands where they were', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  sandbox.world.settings.channel_first_page_open = 0
  await openCommunity('user/admin/admin', { guest: true, query: { fid: 345 } })
  await button(page, '关注').first().tap()

  const number = field(page, '手机号')
  await number.fill('13900000009')
  // A full field takes no more digits, and the caret stays where it was.
  for (const key of ['Home', '1', 'Backspace']) await number.press(key)
  // Backspace at the very start deletes nothing, so the number stays whole. Had the rejected 1
  // sent the caret to the end, 1390000000 would be left.
  await expect(number).toHaveValue('13900000009')
  await button(page, '获取验证码').tap()
  // Any value from 50 to 59 will do. The countdown is awaited because the code is read right after
  // it, without a retry.
  await expect(page.getByText(/^5\d秒$/)).toBeVisible()
  // as a message copies it
  await field(page, '验证码').fill(` ${lastCode(sandbox)}`)
  await button(page, '登录').tap()
  // The terms were not ticked, so the login asks for consent first and goes on from this button.
  // Tests that call agree beforehand don't meet the question.
  await button(page, '同意并继续').tap()

  // An unknown code is reported while the form is still open, without a tap, and keeps the button
  // disabled. The valid code then replaces it in the same field.
  await field(page, '请输入邀请码').fill('R999999')
  await expect(page.getByText('该邀请码无效')).toBeVisible()
  await expect(button(page, '确认邀请码')).toBeDisabled()
  await field(page, '请输入邀请码').fill('R100200')
  await button(page, '确认邀请码').tap()

  // This name belongs to an existing member, the one the password test logs in as, so it has to be
  // turned down.
  await field(page, '昵称').fill('周末骑士')
  await button(page, '完成').tap()
  await expect(page.getByText('用户昵称已存在')).toBeVisible()
  await field(page, '昵称').fill('追云的人')
  await button(page, '完成').tap()
  await expect(page.getByText('Lv 9').first()).toBeVisible()
  for (const row of [0, 1]) await page.getByRole('checkbox').nth(row).check()
  // Whoever can't be followed keeps nobody on the page.
  sandbox.next({ path: '/agapi/user/follow', fault: 'refused' })
  // The label counts the ticked riders. With one follow refused it falls from 2 to 1 and the page
  // stays, so a second tap is needed to leave.
  await button(page, '（已选 2 名）进入社区').tap()
  await button(page, '（已选 1 名）进入社区').tap()

  await expect(page).toHaveURL(/admin\?fid=345$/)
  // Looks in the sandbox's world, since reaching the page alone would not prove that the
  // invitation was recorded. The inviter is looked up by the code's digits, without the R.
  expect(invitedBy(sandbox.world, '100200')[0]?.member.nickname).toBe('追云的人')
})

test('the bare registration asks for an invite code where the site insists on one', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  sandbox.situation('invitation required')
  await openCommunity('packageC/backstage/backstage', { guest: true })
  await field(page, '请输入手机号码').fill('13900000008')
  await button(page, '获取验证码').tap()
  // The code is sent only once the puzzle is solved, hence the wait for the message before
  // lastCode.
  await slide(page)
  await expect(page.getByText('验证码已发送')).toBeVisible()
  await field(page, '请输入验证码').fill(lastCode(sandbox))
  await agree(page)
  await button(page, '注 册').tap()

  await field(page, '请输入邀请码').fill('R100200')
  await button(page, '确认邀请码').tap()
  await expect(field(page, '昵称')).toBeVisible()
})

test('what a guest has chosen is still chosen after the login', async ({ page, sandbox, openCommunity }) => {
  await openCommunity('packageB/product/product', { guest: true, query: { id: 1001 } })
  await button(page, /购买类型/).tap()
  // The first two names pick the variant, and one tap on 增加 makes the amount 2, which the last
  // check expects as "x 2".
  for (const name of ['赛道红', 'L', '增加', '完成']) await button(page, name).tap()
  await button(page, '立即购买').tap()
  await button(page, '完成').tap()

  await field(page, '手机号').fill('13800000001')
  await button(page, '获取验证码').tap()
  await expect(page.getByText(/^5\d秒$/)).toBeVisible()
  await field(page, '验证码').fill(lastCode(sandbox))
  await button(page, '登录').tap()
  await button(page, '同意并继续').tap()
  await expectPage(page, 'packageB/product/product')
  await expect(button(page, /购买类型/)).toContainText('赛道红,L x 2')
})

test('a guest who gives up the login goes on where they were, and meets it only once', async ({
  page,
  openCommunity,
}) => {
  const topic = 'packageA/topic/topic-detail'
  const follow = button(page, '关注').first()
  await openCommunity(topic, { guest: true, query: { id: 63 } })
  await atRest(page)
  // The chosen tab is state that lives in the page. The check further down uses it to see that the
  // page was kept while the login came and went.
  const newest = page.getByRole('tab', { name: '最新' }).first()
  await newest.tap()
  await follow.tap()
  const close = button(page, '关闭')
  // Going back before the login has opened would leave the topic itself.
  await expect(close).toBeVisible()
  await page.goBack()
  await expectPage(page, topic)
  await follow.tap()
  // Both clicks fall in one go, before the page can react to the first. Closing must still go back
  // a single step, as a second one would leave the topic.
  await close.evaluate((cross: HTMLElement) => [cross, cross].forEach((tapped) => tapped.click()))
  await atRest(page)
  await expectPage(page, topic)
  await expect(newest).toHaveAttribute('aria-selected', 'true')

  // These ask for the login by themselves, and would ask again.
  for (const [route, leadsTo] of [['packageA/topic/my-topic'], ['packageB/pay/pay', LOGIN]] as const) {
    // The entry for my-topic has no second item, so leadsTo is undefined there. For the payment
    // page it names the login.
    await openCommunity(route, { guest: true, leadsTo })
    await close.tap()
    await expectPage(page, 'pages/index/index')
  }
})

test('the login form appears by itself once the settings of the site have come', async ({
  page,
  openCommunity,
  expectedErrors,
}) => {
  // Aborting the settings request makes the browser report this error, which is wanted here.
  expectedErrors.push(/ERR_FAILED/)
  const settings = '**/getInitConfig*'
  await page.route(settings, (route) => route.abort())
  await openCommunity(LOGIN, { guest: true })
  await expect(page.getByText('加载失败')).toBeVisible()
  // Released only after the failure has shown, so the first attempt surely failed. Nothing is
  // tapped or reloaded afterwards: the page has to ask for the settings again by itself.
  await page.unroute(settings)
  await expect(field(page, '手机号')).toBeVisible()
})

test('a new member who skips the profile goes on where the registration began', async ({
  page,
  openCommunity,
}) => {
  // Only the return page is taken over from the guest's state, as this visitor is logged in
  // already.
  const storage = { loginRedirectUrl: RETURN_TO }
  await openCommunity('user/login-reg/perfect-userinfo', { query: { reg: 1 }, storage })
  await button(page, '返回').tap()
  await expect(page).toHaveURL(new RegExp(`${RETURN_TO}$`))
})

test('a profile that is saved late leads nobody away from the page below', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('user/login-reg/perfect-userinfo')
  // The answer takes a second, so it arrives after the step back below. It may still show its
  // message, but must not move the visitor.
  sandbox.next({ path: '/agapi/user/perfectUserInfo', fault: 'late', ms: 1000 })
  await button(page, '完成').tap()
  const name = page.getByPlaceholder('长度的字符')
  // Typed while the save is under way, when the field must not change. fill would first wait for
  // the field to become editable, whereas key presses go out at once.
  await name.pressSequentially('！')
  await expect(name).not.toHaveValue(/！/)
  await page.goBack()
  await expect(page.getByText('保存成功')).toBeVisible()
  // The address is checked once the message has gone, so that a move made along with it would have
  // happened by then.
  await expect(page.getByText('保存成功')).toBeHidden()
  await expect(page).toHaveURL(/pages\/index\/logging$/)
})

test('a member who was logged out meanwhile finds the chosen nickname in the profile after the login', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('user/login-reg/perfect-userinfo')
  const name = page.getByPlaceholder('长度的字符')
  await name.fill('山野来信')
  // The session ends after the name was typed, so the save is what runs into it. The name then has
  // to outlast the login and be saved by a second tap.
  sandbox.situation('login lapsed')
  await button(page, '完成').tap()
  await logInAgain(page, sandbox)
  await expect(name).toHaveValue('山野来信')
  await button(page, '完成').tap()
  await expectPage(page, 'pages/user/index')
})

test('a picture that the network failed is sent along with the profile', async ({
  page,
  openCommunity,
  expectedErrors,
}) => {
  expectedErrors.push(/ERR_FAILED/)
  const { rider } = await openCommunity('user/login-reg/perfect-userinfo')
  // The sandbox changes the rider in place, so the old picture has to be noted before the upload.
  const before = rider.userImg
  // Only the first upload fails. The one that 完成 sets off gets through.
  await page.route('**/uploadAvatar*', (route) => route.abort(), { times: 1 })
  // Waiting begins before the tap, or the event could pass unnoticed.
  const chooser = page.waitForEvent('filechooser')
  await button(page, '更换头像').tap()
  await (await chooser).setFiles('public/static/img/logo.png')
  await button(page, '确定').tap()
  await expect(page.getByText('网络连接失败')).toBeVisible()
  await button(page, '完成').tap()
  await expectPage(page, 'pages/user/index')
  expect(rider.userImg).not.toBe(before)
})

test('a member resets the password and logs in with it', async ({ page, sandbox, openCommunity }) => {
  sandbox.situation('login by password only')
  await openCommunity('user/login-reg/adminlogin', guest)
  await button(page, '忘记密码?').tap()
  await field(page, '手机号').fill('13800000002')
  await page.getByLabel('新密码').fill('again2026')
  await button(page, '获取验证码').tap()
  // Lets go 30 pixels to the left of the hole, so the puzzle stays unsolved and no code may be
  // sent.
  await slide(page, { missPx: -30 })
  await snap(page, 'the puzzle')
  expect(lastCode(sandbox)).toBe('')
  // The second try pulls the piece itself, which covers the other way to drag.
  await slide(page, { byPiece: true })
  await expect(page.getByText('验证码已发送')).toBeVisible()
  await field(page, '验证码').fill(lastCode(sandbox))
  sandbox.next({ path: '/agapi/user/forgetPassword', fault: 'late', ms: 1000 })
  await button(page, '提交').tap()
  // The answer is still a second away. If the field took the 7 it would show again20267, while the
  // password sent was again2026.
  await page.getByLabel('新密码').pressSequentially('7')
  await expect(page.getByLabel('新密码')).toHaveValue('again2026')
  await button(page, '去登录').tap()

  await expect(page).toHaveURL(/adminlogin/)
  // The same number as 13800000002 above, written with country code and spaces. The login has to
  // recognise it in this form too.
  await field(page, '手机号/邮箱').fill('+86 138 0000 0002')
  await field(page, '密码').fill('again2026')
  await agree(page)
  await button(page, '登录').tap()
  await expectMember(page, '周末骑士')
})

test("the carrier vouches for a member's number", async ({ page, openCommunity }) => {
  await openCommunity('user/login-reg/login-reg', guest)
  await agree(page)
  await button(page, '本机号码一键登录').tap()
  // The carrier asks for a consent of its own, apart from the site's terms that agree ticked.
  await page.getByRole('checkbox', { name: /运营商/ }).check()
  await button(page, '允许').tap()
  await expectMember(page, '山野的风')
})

test('a newcomer from Apple leaves the binding, then joins an existing account', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  sandbox.situation('login by Apple only')
  await openCommunity(LOGIN, guest)
  await agree(page)
  await button(page, '通过Apple登录').tap()
  await button(page, '允许').tap()
  await button(page, '返回').tap()
  // Whoever leaves without binding a number must not stay logged in. The token is polled because
  // it may go a moment after the tap.
  await expect.poll(() => page.evaluate(() => localStorage.getItem('web:token'))).toBeNull()

  await button(page, '通过Apple登录').tap()
  await button(page, '允许').tap()
  await field(page, '请输入手机号码').fill('13800000002')
  await button(page, '获取验证码').tap()
  await expect(page.getByText('短信已发送至')).toBeVisible()
  // No button follows: the sixth digit submits the code.
  await field(page, '6 位数字').fill(lastCode(sandbox))
  await expectMember(page, '周末骑士')
  // The Apple login has joined the existing account, so no additional rider may remain.
  expect(riders(sandbox.world).all).toHaveLength(3)
})

test('who leaves the binding before its answer comes stays logged out', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  sandbox.situation('login by Apple only')
  await openCommunity(LOGIN, guest)
  await agree(page)
  await button(page, '通过Apple登录').tap()
  await button(page, '允许').tap()
  await field(page, '请输入手机号码').fill('13800000002')
  await button(page, '获取验证码').tap()
  sandbox.next({ path: '/agapi/user/checkVerifyBind', fault: 'late', ms: 1500 })
  // Set up before the code is filled in, because the last digit already sends the request.
  const answer = page.waitForResponse(/checkVerifyBind/)
  await field(page, '6 位数字').fill(lastCode(sandbox))
  await page.goBack()
  await page.goBack()
  await expectPage(page, LOGIN)
  // Checking before the answer has come would prove nothing. Only after it has arrived and the
  // page has settled do the address and the missing token count.
  await answer
  await atRest(page)
  await expectPage(page, LOGIN)
  expect(await page.evaluate(() => localStorage.getItem('web:token'))).toBeNull()
})

test("a link logs nobody into its maker's account, and nobody out", async ({
  page,
  sandbox,
  openCommunity,
}) => {
  // The links below differ only after the #, and going from one to the next would not load the app
  // anew. The blank page in between forces a full load.
  const follow = async (link: string) => {
    await page.goto('about:blank')
    await page.goto(`/hybrid/html/cmty/${link}`)
  }
  // The code is one the sandbox has granted for a known member, but no login was begun in this
  // browser, so it must have no effect.
  const code = identities(sandbox.world).grant('qy_weixin', KNOWN)
  await follow(`?code=${code}&state=STATE#/pages/index/index`)
  await expect(button(page, '登录')).toBeVisible()

  await openCommunity('pages/index/index', { account: '13800000002' })
  const member = button(page, '我的 周末骑士')
  // Each link is followed with a member logged in, who must still be there afterwards.
  for (const query of ['user_token=not_login', 'APP_ENV=test', 'APP_ENV=prod']) {
    await follow(`#/pages/auto-login/auto-login?${query}`)
    await expect(page).toHaveURL(/index\/index$/)
    await expect(member).toBeVisible()
  }
})

test.describe('in WeChat', () => {
  test.use({ phoneState: { browser: 'wechat' } })

  test('a newcomer binds a number and stays logged in after a reload', async ({
    page,
    sandbox,
    openCommunity,
  }) => {
    await openCommunity(LOGIN, guest)
    await agree(page)
    await button(page, '微信登录').tap()
    await page.getByRole('link', { name: '允许（新用户）' }).tap()

    await button(page, '跳过').tap()
    await expect(field(page, '请输入邀请码')).toBeVisible()
    // Skipping is not final: one step back from the invite code leads to the binding again.
    await page.goBack()
    await field(page, '请输入手机号码').fill('13900000009')
    await snap(page, 'binding a number')
    await button(page, '获取验证码').tap()
    await field(page, '6 位数字').fill('000000')
    await expect(page.getByText('验证码错误')).toBeVisible()
    // Only a number that has an account already brings another session.
    const body = { code: 200, msg: 'ok', data: { info: '绑定成功' } }
    // This answer carries no session, so the page has to go on with the one it holds. The reload
    // below shows whether that one was kept.
    sandbox.next({ path: '/agapi/user/checkVerifyBind', body })
    await field(page, '6 位数字').fill(lastCode(sandbox))
    await field(page, '请输入邀请码').fill('R100201')
    await expect(page.getByText('邀请你加入岚峰车友社区')).toBeVisible()
    await snap(page, 'the inviter')
    await button(page, '确认邀请码').tap()

    await expect(field(page, '昵称')).toHaveValue(/^骑士/)
    // A reload empties the page's memory. The nickname can only be filled in again if the login
    // was stored.
    await page.reload()
    await expect(field(page, '昵称')).toHaveValue(/^骑士/)
  })

  test('a member who binds WeChat to pay, but no number, keeps the account and returns to the order', async ({
    page,
    sandbox,
    openCommunity,
  }) => {
    const { rider } = await openCommunity('packageB/pay/pay', {
      query: sampleOrder({ type: 'shop', isType: 4 }, 19_950),
      situations: ['WeChat not bound', 'phone number required'],
      // Without a phone number the account still lacks what the site requires, so the payment
      // leads on to the binding page.
      prepare: ({ rider }) => Object.assign(rider, { telephone: '', email: '' }),
    })
    await page.getByRole('radio', { name: /微信支付/ }).check()
    await button(page, '确认支付').tap()
    await button(page, '立即绑定').tap()
    await page.getByRole('link', { name: '允许（新用户）' }).tap()
    await button(page, '取消绑定').tap()
    await expectPage(page, 'packageB/pay/pay')
    // toContain compares by identity, so this very rider must still be in the world, not a copy or
    // a replacement.
    expect(riders(sandbox.world).all).toContain(rider)
  })

  test('a site that insists on WeChat asks again after a refusal, then shows the page', async ({
    page,
    sandbox,
    expectedErrors,
  }) => {
    sandbox.world.settings.must_weixin_login = '1'
    // The network loses the login's code once.
    expectedErrors.push(/ERR_FAILED/)
    await page.route('**/browserLogins*.js', (route) => route.abort(), { times: 1 })
    await page.goto('/hybrid/html/cmty/#/packageA/topic/topic-class?code=R100201')
    // The page may show only briefly on the way to the next question, so waiting starts before the
    // tap.
    const refusal = page.waitForURL(/#\/user\/login-reg\/logging/)
    await page.getByRole('link', { name: '拒绝' }).tap()
    await refusal
    await page.getByRole('link', { name: '允许（山野的风）' }).tap()
    await expect(page).toHaveURL(/#\/packageA\/topic\/topic-class\?code=R100201$/)
    // What the menu shares invites for this member, no longer for the one whose link led here.
    const shared = () => page.evaluate(() => Reflect.get(window.jWeixin ?? {}, 'shared')?.session?.link)
    await expect.poll(shared).toMatch(/\?code=R100200$/)
  })

  test("a link with somebody else's code logs nobody in", async ({ page, sandbox, openCommunity }) => {
    const code = identities(sandbox.world).grant('weixin', KNOWN)
    // As with the WeCom link above, a granted code alone is not enough: the login has to have
    // begun in this browser.
    await openCommunity('user/login-reg/logging', { guest: true, query: { code } })
    await expect(page.getByText('登录未完成')).toBeVisible()
    expect(await page.evaluate(() => localStorage.getItem('web:token'))).toBeNull()
  })
})

// Both logins first ask the sandbox for the address to go to, so one test serves them with a
// different button and path.
for (const [browser, name, path] of [
  ['wechat', '微信登录', '/agapi/Weixin/weChatLogin'],
  ['wecom', '企业微信登录', '/agapi/Weixin/qiye_test'],
] as const) {
  test.describe(`in ${browser}, before its page comes`, () => {
    test.use({ phoneState: { browser } })

    test('who goes back stays in the community', async ({ page, sandbox, openCommunity }) => {
      await openCommunity(LOGIN, guest)
      await agree(page)
      sandbox.next({ path, fault: 'late', ms: 1000 })
      const address = page.waitForResponse(new RegExp(path))
      await button(page, name).tap()
      // Leaves while the address is still on its way. When it comes, it must neither take the
      // visitor out of the community nor bring back the login.
      await page.goBack()
      await address
      await atRest(page)
      await expect(topPage(page)).not.toHaveAttribute('data-page', LOGIN)
    })
  })
}

test.describe('in WeCom', () => {
  test.use({ phoneState: { browser: 'wecom' } })

  test('a member logs in with the company account', async ({ page, openCommunity }) => {
    await openCommunity(LOGIN, guest)
    await agree(page)
    await button(page, '企业微信登录').tap()
    await page.getByRole('link', { name: '允许（山野的风）' }).tap()
    // Accepts every route except the login itself: #/user/login-reg/encounter-problems matches,
    // #/user/login-reg/ophonelogin does not.
    await expect(page).toHaveURL(/#\/(?!user\/login-reg\/ophonelogin)/)
    expect(await page.evaluate(() => localStorage.getItem('web:userInfo'))).toContain('山野的风')
  })

  test('a site that insists on it and has no desktop version logs a desktop visitor in', async ({
    page,
    sandbox,
  }) => {
    sandbox.world.settings.enterprise_wechat_must_login = '1'
    // No login button is tapped here, as the site leads to WeCom by itself.
    await page.goto('/hybrid/html/cmty/#/packageA/topic/topic-class')
    await page.getByRole('link', { name: '允许（山野的风）' }).tap()
    await expect(page.getByText('登录成功')).toBeVisible()
    await expect(page).toHaveURL(/#\/packageA\/topic\/topic-class$/)
  })

  test('a newcomer to a site without codes by SMS is asked for a number, not a password', async ({
    page,
    sandbox,
    openCommunity,
  }) => {
    const { login_set } = initConfig('')
    // Spreading login_set keeps the other ways to log in as they are. Only the one by phone is
    // switched off, for login and registration.
    sandbox.world.settings.login_set = { ...login_set, mobile: { status: 0, is_register: 0 } }
    await openCommunity('user/login-reg/adminlogin', guest)
    await agree(page)
    await button(page, '企业微信登录').tap()
    await page.getByRole('link', { name: '允许（新用户）' }).tap()
    await expect(field(page, '请输入手机号码')).toBeVisible()
    // A redirect could still follow after the field has shown, so the page is checked once more at
    // rest.
    await atRest(page)
    await expectPage(page, 'user/login-reg/wechat-bind')
  })
})

test.describe('in DingTalk', () => {
  test.use({ phoneState: { browser: 'dingtalk' } })

  test('a member refuses once, then agrees', async ({ page, openCommunity }) => {
    await openCommunity('user/login-reg/thirdlogin', guest)
    // DingTalk asks inside a frame, while the messages appear on the page around it. The locator
    // is resolved anew at each use, so it serves both questions.
    const dingTalk = page.frameLocator('iframe')
    await agree(page)
    await button(page, '钉钉登录').tap()
    await dingTalk.getByRole('link', { name: '拒绝' }).tap()
    await expect(page.getByText('钉钉授权失败')).toBeVisible()
    // The terms were ticked once and must still count after the refusal.
    await button(page, '钉钉登录').tap()
    await dingTalk.getByRole('link', { name: '允许（山野的风）' }).tap()
    await expectMember(page, '山野的风')
  })
})

test('a late answer leaves the title of the question that was opened since', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('user/login-reg/encounter-problems', { guest: true })
  // Meant for the first question only. Its answer is still on the way when the second one is
  // opened.
  sandbox.next({ path: '/agapi/common/faq', fault: 'late', ms: 2000 })
  await button(page, '忘记密码了怎么办？').tap()
  await expectPage(page, 'user/login-reg/problems-detail')
  await page.goBack()
  await button(page, '手机号换了，怎么登录？').tap()
  const title = topPage(page).getByRole('heading', { name: '手机号换了，怎么登录？' })
  await expect(title).toBeVisible()
  // The title is right at first in any case. The second look comes after the late answer, which
  // could have overwritten it.
  await atRest(page)
  await expect(title).toBeVisible()
})

test('an answer without a title leaves the page its own', async ({ page, sandbox, openCommunity }) => {
  const data = { desc: '<p>请联系客服。</p>' }
  // Prepared before the page opens, since the page asks for its answer while loading.
  sandbox.next({ path: '/agapi/common/faq', body: { code: 200, msg: 'ok', data } })
  await openCommunity('user/login-reg/problems-detail', { guest: true })
  await expectText(page, '请联系客服。')
  await expect(topPage(page).getByRole('heading', { name: '问题详情' })).toBeVisible()
})
