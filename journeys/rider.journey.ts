/*
 * Follows a rider through login, profile, password, account closing, messages and articles in the
 * phone app. The tests act on the page on top of the stack and type codes taken from the sandbox's
 * postbox, then check the screen, the address or the sandbox's world. Many of them delay or spoil
 * one answer to fix the order in which things happen, so a fault or a listener is set up before
 * the tap it belongs to.
 */
import type { Page } from '@playwright/test'
import type { Sandbox } from '../sandbox/server'
import { messages } from '../sandbox/world/messages'
import { postbox } from '../sandbox/world/postbox'
import { riders } from '../sandbox/world/riders'
import { expect, test } from './fixtures'
import { logIn } from './logIn'
import { topPage } from './openPage'
import { atRest } from './rest'
import { snap } from './sheets/snap'
import { button, expectPage, swipe, tap } from './steps'

/**
 * Looks on the top page alone, because a page below it may have a field with the same placeholder.
 */
const fill = (page: Page, placeholder: string, text: string) =>
  topPage(page).getByPlaceholder(placeholder).fill(text)

/**
 * Without a phone it leaves the number alone, for pages that know it already. The button turning
 * into seconds, such as 60s, shows that the code was sent; reading the postbox earlier could give
 * the code before it. The last message counts, since a test may ask for several codes.
 */
async function enterCode(page: Page, sandbox: Sandbox, phone?: string): Promise<void> {
  if (phone) await fill(page, '请输入手机号', phone)
  await tap(page, '发送验证码')
  await expect(topPage(page).getByRole('button', { name: /^\d+s$/ })).toBeVisible()
  await fill(page, '请输入验证码', postbox(sandbox.world).sent.at(-1)?.code ?? '')
}

async function enterPassword(page: Page, password: string): Promise<void> {
  await fill(page, '请输入密码', password)
  await fill(page, '请再次输入密码', password)
}

/**
 * Waits until the dialog is gone, so the next step can't land on it. Where two dialogs lie on top
 * of each other, callers confirm the upper one first.
 */
async function confirm(page: Page, text: string): Promise<void> {
  await expect(page.getByText(text)).toBeVisible()
  await tap(page, '确定')
  await expect(page.getByText(text)).toBeHidden()
}

/**
 * Expects to be on the login page already, and leaves the check of where it leads to the caller: a
 * WeChat account that isn't bound yet is first asked for a phone number.
 */
async function logInByWeChat(page: Page): Promise<void> {
  await expect(page).toHaveURL(/enterLogin$/)
  await page.getByRole('checkbox').check()
  await tap(page, '微信')
  await tap(page, '允许')
}

test('a new rider sets a password and fills in their profile', async ({ page, sandbox, openPhone }) => {
  await openPhone('pages/login/enterLogin', { guest: true })
  await page.getByRole('checkbox').check()
  await enterCode(page, sandbox, '13900000009')
  await tap(page, '登 录')
  await expect(page).toHaveURL(/firstSetPwd/)
  await enterPassword(page, 'first2026')
  await tap(page, '登 录')
  await confirm(page, '密码设置成功')

  await tap(page, '我的')
  // The name a new rider starts with ends in the last four digits of the number: 13900000009 gives
  // 骑士0009.
  await tap(page, /^骑士0009/)
  await tap(page, '更换头像')
  // The file chooser opens during the tap, so the wait for it has to begin before.
  const album = page.waitForEvent('filechooser')
  await tap(page, '从相册选择')
  await (await album).setFiles('public/static/img/carModel.png')
  // A second's delay keeps the loading text on the screen long enough to be seen.
  sandbox.next({ path: '/openApi/user/savaUserImage', fault: 'late', ms: 1000 })
  await tap(page, '完 成')
  await expect(page.getByText('加载中...')).toBeVisible()
  await expect(page.getByText('头像已更新')).toBeVisible()

  await tap(page, /^昵称/)
  await fill(page, '请输入昵称', '晚风')
  sandbox.next({ path: '/openApi/user/modifyUserInfo', fault: 'refused' })
  await tap(page, '确认修改')
  await expect(page.getByText('系统繁忙')).toBeVisible()
  // After the refusal the profile still has the old name, but the field behind it keeps what was
  // typed, so the second try needs no typing.
  await tap(page, /^昵称 骑士0009/)
  await expect(topPage(page).getByRole('textbox')).toHaveValue('晚风')
  await tap(page, '确认修改')
  await tap(page, /^性别/)
  await tap(page, '女')
  await tap(page, /^地区/)
  const longName = page.getByText('广西壮族自治区')
  // Text wider than its box would be cut off; the longest name has to fit.
  expect(await longName.evaluate(({ scrollWidth, clientWidth }) => scrollWidth > clientWidth)).toBe(false)
  await page.getByText('滨江区').click()
  await snap(page, 'region')
  await tap(page, '确定')
  // The last change may still be on its way after the tap, so the stored rider is polled. The
  // fields come from separate steps, which shows that no later save undid an earlier one.
  await expect
    .poll(() => riders(sandbox.world).byAccount('13900000009'))
    .toMatchObject({
      password: 'first2026',
      userImg: expect.stringContaining('/uploads/'),
      nickName: '晚风',
      gender: 2,
      userDistrictName: '滨江区',
    })
})

test('a nickname that is stored after the rider has left its page shows on the tab below', async ({
  page,
  sandbox,
  openPhone,
}) => {
  await openPhone('pages/home/userPage/userPage')
  await tap(page, /^山野的风/)
  await tap(page, /^昵称/)
  await fill(page, '请输入昵称', '晚风')
  // The answer with the new name comes a second late, when the rider is already on the way back.
  // The tab below must still take it up.
  sandbox.next({ path: '/openApi/user/getUserInfo', fault: 'late', ms: 1000 })
  await tap(page, '确认修改')
  await expectPage(page, 'pages/baseInfo/personalInformation/personalInformation')
  await tap(page, '返回')
  await expect(topPage(page).getByRole('button', { name: /^晚风/ })).toBeVisible()
})

test('who leaves the login before its answer comes stays a guest, and where they are', async ({
  page,
  sandbox,
  openPhone,
  expectedErrors,
}) => {
  // The test itself makes a request break off, so the error this leaves is announced beforehand.
  expectedErrors.push(/request:fail abort/)
  await openPhone('pages/login/enterLogin', { guest: true })
  await page.getByRole('checkbox').check()
  await enterCode(page, sandbox, '13800000001')
  sandbox.next({ path: '/openApi/user/register/login/phone', fault: 'late', ms: 1500 })
  const abandoned = page.waitForEvent('requestfailed')
  await tap(page, '登 录')
  await expect(page.getByText('登录中...')).toBeVisible()
  await page.goBack()
  // The request has to be broken off, not merely ignored. Otherwise the late answer could still
  // log the rider in.
  await abandoned
  await tap(page, '我的')
  await expect(topPage(page).getByText('登录后')).toBeVisible()
})

test('a guest whom the first WeChat login leads back finds their vehicle in a feedback', async ({
  page,
  sandbox,
  openPhone,
}) => {
  await openPhone('pages/home/userCar/userCar', { guest: true })
  await tap(page, '服务')
  await tap(page, '反馈记录')
  await logInByWeChat(page)
  // This WeChat account is new to the back-end, so a phone number is asked for before the way
  // leads back to the service page.
  await expectPage(page, 'pages/login/thirdPartyLogin')
  await enterCode(page, sandbox, '13800000001')
  await tap(page, '登 录')
  await expectPage(page, 'pages/home/servePage/servePage')
  await atRest(page)
  await tap(page, '反馈记录')
  await tap(page, '去反馈')
  await topPage(page).getByText('车辆问题').tap()
  // Nobody typed the 17 characters: they must come from the rider's vehicle, which is known only
  // since the login.
  await expect(topPage(page).getByPlaceholder('请输入车架号')).toHaveValue(/^\w{17}$/)
})

test('an account is bound to WeChat, moves to a new number, gets a new password and is cancelled', async ({
  page,
  sandbox,
  openPhone,
}) => {
  await openPhone('pages/baseInfo/accountSecurity/accountSecurity')
  await page.getByRole('switch', { name: '微信' }).click()
  await tap(page, '允许')
  await expect(page.getByText('绑定成功')).toBeVisible()
  await tap(page, '修改手机号')
  await enterCode(page, sandbox, '13900000009')
  await tap(page, '确认修改')
  await confirm(page, '修改手机号成功')

  // The changed number has logged the rider out. What is typed here is expected again on the page
  // for the forgotten password.
  await fill(page, '请输入手机号', '13900000009')
  await tap(page, '忘记密码')
  await expect(page).toHaveURL(/forgotPassword$/)
  await expect(topPage(page).getByPlaceholder('请输入手机号')).toHaveValue('13900000009')
  // Some phones reload the page of who has left it to read the code.
  await page.reload()
  await enterCode(page, sandbox, '13900000009')
  await tap(page, '下一步')
  // Back leads to the first step, which still holds the code.
  await page.goBack()
  await tap(page, '下一步')
  await enterPassword(page, 'second2026')
  await tap(page, '完 成')
  await confirm(page, '密码修改成功')
  // Read from the world, because the dialog alone doesn't prove that the password was stored.
  expect(riders(sandbox.world).byAccount('13900000009')?.password).toBe('second2026')

  // The binding made at the start outlasts the new number and the new password, so WeChat leads
  // straight in.
  await logInByWeChat(page)
  await tap(page, '我的')
  await tap(page, '账号与安全')
  await tap(page, '注销账号')
  await expect(page.getByText('无法恢复')).toBeVisible()
  await tap(page, '注销账号')
  // A wrong code must leave the account open, and the same page must then accept the right one.
  await fill(page, '请输入验证码', '000000')
  await tap(page, '确认注销')
  await confirm(page, '验证码验证失败')
  await enterCode(page, sandbox)
  // The account is closed, but the answer can't be read and the two look-ups after it are refused.
  // For the moment the app can say no more than that it failed to get the data.
  sandbox.next({ path: '/openApi/user/disableUserBySelf', fault: 'malformed' })
  sandbox.next({ path: '/openApi/user/getUserInfo', fault: 'refused', times: 2 })
  await tap(page, '确认注销')
  await expect(page.getByText('获取数据失败')).toBeVisible()
  // The next request in the background finds the session gone, and says so above the failure.
  await confirm(page, '您的账号已完成注销')
  await confirm(page, '获取数据失败')

  // The WeChat account is unknown again, and starts a new rider, whom going back doesn't log out.
  await logInByWeChat(page)
  await expect(page.getByText('首次登录需要绑定手机号')).toBeVisible()
  await enterCode(page, sandbox, '13900000009')
  await tap(page, '登 录')
  await expect(page).toHaveURL(/firstSetPwd/)
  await tap(page, '返回')
  // Leaving the password page unfinished leads on into the app instead of back to the login.
  await expect(page).toHaveURL(/userCar$/)

  // There is no old password to ask for.
  await tap(page, '我的')
  await tap(page, '账号与安全')
  await tap(page, '修改密码')
  await expect(page.getByPlaceholder('请输入验证码')).toBeVisible()
})

test('a rider learns that the account is closed also if that ends the session before the answer comes', async ({
  page,
  sandbox,
  openPhone,
}) => {
  await openPhone('pages/baseInfo/cancelAccount/confirmCancellation')
  await enterCode(page, sandbox)
  sandbox.next({ path: '/openApi/user/disableUserBySelf', fault: 'malformed' })
  // The look-ups take 4 seconds, so a request in the background can find the session gone before
  // the app knows why. The rider must still read that the account is closed.
  sandbox.next({ path: '/openApi/user/getUserInfo', fault: 'late', ms: 4000, times: 2 })
  await tap(page, '确认注销')
  await confirm(page, '您的账号已完成注销')
  await expect(page).toHaveURL(/enterLogin$/)
})

test('who goes back while the code is being checked keeps the account', async ({
  page,
  sandbox,
  openPhone,
}) => {
  await openPhone('pages/baseInfo/cancelAccount/confirmCancellation')
  await enterCode(page, sandbox)
  sandbox.next({ path: '/openApi/check/sms/code', fault: 'late', ms: 1500 })
  // Waiting for the check's answer, and then for rest, gives a cancellation that wrongly went on
  // the time to show itself. toBeHidden passes at once, so without these waits it would prove
  // nothing.
  const isChecked = page.waitForResponse(/check\/sms\/code/)
  await tap(page, '确认注销')
  await expect(page.getByText('请稍等...')).toBeVisible()
  await page.goBack()
  await isChecked
  await atRest(page)
  await expect(page.getByText('您的账号已完成注销')).toBeHidden()
  await expectPage(page, 'pages/home/userCar/userCar')
})

test('an account is called closed only when it is, and the rider reads that in peace', async ({
  page,
  sandbox,
  openPhone,
  expectedErrors,
}) => {
  expectedErrors.push(/502/)
  const closed = page.getByText('您的账号已完成注销')
  const loggedOut = page.getByText('当前账号已退出，请重新登录')
  // Opens the app anew for each of the three cases: a failed closing, a session that ends first,
  // and a closing that succeeds.
  const toConfirmation = async () => {
    await openPhone('pages/baseInfo/cancelAccount/confirmCancellation')
    await enterCode(page, sandbox)
  }

  await toConfirmation()
  // The look-ups before and after it fail as well, and the next one finds the account open.
  for (const [path, times] of [
    ['disableUserBySelf', 1],
    ['getUserInfo', 2],
  ] as const)
    await page.route(`**/${path}*`, (route) => route.fulfill({ status: 502 }), { times })
  // The two 502 answers are not ok and don't count, so this waits for the first look-up that
  // really finds the account open.
  const isOpen = page.waitForResponse((response) => response.url().includes('/getUserInfo') && response.ok())
  await tap(page, '确认注销')
  await confirm(page, '获取数据失败')
  await isOpen
  // The session ends after a failed closing. That must read as an ordinary logout, not as a closed
  // account.
  sandbox.situation('login lapsed')
  await expect(loggedOut).toBeVisible()
  await expect(page).toHaveURL(/enterLogin$/)
  await expect(closed).toBeHidden()

  // The back-end checks the code without a login, too.
  await toConfirmation()
  // The code is accepted while the session is gone, so the refusal comes at a later step and must
  // not be taken for a closed account.
  sandbox.next({ path: '/openApi/check/sms/code', body: { code: 200, data: true } })
  sandbox.situation('login lapsed')
  // A request in the background may find it out first, and leave the page before the tap.
  const confirmed = button(page, '确认注销').last().tap({ timeout: 1000 })
  // Goes on with whichever comes first, the tap or the notice. A tap that finds its button gone
  // fails, and that failure is swallowed because the notice is checked next.
  await Promise.race([confirmed.catch(() => {}), loggedOut.waitFor()])
  await expect(loggedOut).toBeVisible()
  await expect(page).toHaveURL(/enterLogin$/)
  await expect(closed).toBeHidden()

  await toConfirmation()
  await tap(page, '确认注销')
  await expect(closed).toBeVisible()
  // The next requests in the background are refused.
  for (let count = 0; count < 2; count++)
    await page.waitForResponse(async (response) => /"code":401/.test(await response.text()))
  // Two refused requests have come by now, and neither may cover the message or leave the page
  // before the rider confirms it.
  await expect(loggedOut).toBeHidden()
  await expect(page).toHaveURL(/confirmCancellation$/)
  await confirm(page, '您的账号已完成注销')
  await expect(page).toHaveURL(/enterLogin$/)
  const keys = () => page.evaluate(() => Object.keys(localStorage).join())
  // Entries under this prefix belong to the rider. They are removed some time after the dialog,
  // hence the poll.
  await expect.poll(keys).not.toContain('home/100200/')
})

test('a password change survives a refusal, logs out even after back on its last dialog, and costs no unsent complaint', async ({
  page,
  sandbox,
  openPhone,
}) => {
  const showPage = (route: string) => page.evaluate((route) => window.__phone?.pages.show(route), route)
  await openPhone('pages/baseInfo/complaint/add')
  // Typed but not sent. The draft has to last through the logout and the new login below.
  await topPage(page).getByRole('textbox').last().fill('大灯不亮')
  await page.goBack()
  await showPage('pages/baseInfo/setPwd/setPwd')
  await fill(page, '请输入原密码', 'wrong2026')
  await enterPassword(page, 'second2026')
  sandbox.next({ path: '/openApi/userCenter/editUserPwd', fault: 'refused' })
  await tap(page, '确认修改')
  await expect(page.getByText('系统繁忙')).toBeVisible()

  // The new password isn't typed again: it must still be in its fields after the refusal and the
  // change from the old password to a code.
  await topPage(page).getByText('验证码找回').click()
  await enterCode(page, sandbox)
  await tap(page, '确认修改')
  await expect(page.getByText('密码修改成功')).toBeVisible()
  // The password is changed already, so leaving the dialog by going back must log out just as
  // confirming it would.
  await page.goBack()
  await expect(page).toHaveURL(/enterLogin$/)

  await logIn(page, undefined, 'second2026')
  await showPage('pages/baseInfo/complaint/add')
  await expect(topPage(page).getByRole('textbox').last()).toHaveValue('大灯不亮')
})

test('a pushed message is read, and its page reaches nothing of the app', async ({
  page,
  sandbox,
  phone,
  openPhone,
}) => {
  // Stands in for the message's page with one that tries to get out: it reads the app's storage
  // and posts an address for the app to open. If the reading throws, the page says locked out. Its
  // links serve the checks that follow, one to a place 2000px down and one to a file.
  await page.route('**/sandbox/pages/upgrade', (route) =>
    route.fulfill({
      contentType: 'text/html; charset=utf-8',
      body: `<p id="loot"></p><a href="#steps">步骤</a>
        <p id="steps" style="margin-top: 2000px"><a href="../files/instrument-2.1.25.bin">请立即升级</a></p><script>
        try { loot.textContent = parent.localStorage.length } catch { loot.textContent = 'locked out' }
        parent.postMessage({ href: 'https://evil.example/' }, '*')
      </script>`,
    }),
  )
  await openPhone('pages/home/userPage/messageCenter')
  await expect(page.getByRole('img', { name: '未读' })).toHaveCount(2)
  // The push names a message by its bizId, and a tap on the notice must open that one.
  await phone(({ receivePush }) =>
    receivePush({
      title: '仪表升级',
      content: '新固件已发布',
      payload: { bizType: 'MSG_CENTER', bizId: 'm1002000' },
    }),
  )
  await page.getByText('新固件已发布').click()
  const frame = page.frameLocator('iframe')
  await expect(frame.getByText('locked out')).toBeVisible()
  await frame.getByRole('link', { name: '步骤' }).click()
  await expect(frame.getByRole('link', { name: '立即升级' })).toBeInViewport()
  await frame.getByRole('link', { name: '立即升级' }).click()
  // The link to the file doesn't load in the frame but opens the app's upgrade page, which gets
  // the file's address and the message's id.
  await expect(page).toHaveURL(/instrumentUpgrade\?downloadUrl=.*sandbox%2Ffiles.*msgId=m1002000/)

  await tap(page, '返回')
  await tap(page, '返回')
  // Two were unread; opening the pushed one leaves one.
  await expect(page.getByRole('img', { name: '未读' })).toHaveCount(1)
  await tap(page, /续费提醒/)
  await tap(page, '立即续费')
  await expect(page).toHaveURL(/smartService$/)
  // Status 1 stands for read here, so an empty list means that the back-end knows of it too and
  // not just the icons.
  expect(
    messages(sandbox.world)
      .of(riders(sandbox.world).all[0]!)
      .filter(({ status }) => status !== '1'),
  ).toEqual([])
})

test('a message that is another site’s page can store its data, and still reaches nothing of the app', async ({
  page,
  sandbox,
  openPhone,
  expectedErrors,
}) => {
  expectedErrors.push(/notice\.example/)
  const msgUrl = 'https://notice.example/sign-up'
  // The script stores its own entry first. If that threw, the lines after it wouldn't run, so the
  // text locked out proves both that its storage works and that the app's is out of reach.
  const body = `<p id="loot"></p><script>
    localStorage.setItem('visited', 'yes')
    try { loot.textContent = parent.localStorage.length } catch { loot.textContent = 'locked out' }
  </script>`
  // Its text can't be fetched, so the frame loads the address itself.
  await page.route(msgUrl, (route) =>
    route.request().resourceType() === 'document'
      ? route.fulfill({ contentType: 'text/html', body })
      : route.abort(),
  )
  const data = { msgId: 'm1', msgTitle: '活动报名', msgUrl }
  sandbox.next({ path: '/openApi/userMsgNotice/app/v1/queryByld', body: { code: 200, data } })
  await openPhone('pages/home/userPage/messageDetail', { query: { msgId: 'm1' } })
  await expect(page.frameLocator('iframe').getByText('locked out')).toBeVisible()
})

// Makes one test per list; the route in the title keeps their names apart.
for (const [route, path, row, step] of [
  ['pages/home/userPage/messageCenter', '/openApi/userMsgNotice/app/v1/queryPage', /续费提醒/, '立即续费'],
  ['pages/feedback/list', '/openApi/afterSalesFeedback/queryByPage', /冷车启动/, '补充反馈'],
] as const)
  test(`what is read while its list loads again stays read: ${route}`, async ({
    page,
    sandbox,
    openPhone,
  }) => {
    await openPhone(route)
    const unread = button(page, row).getByRole('img', { name: '未读' })
    await expect(unread).toBeVisible()
    // The reload is asked for while the message is unread and answered two seconds later, when the
    // rider has opened it.
    sandbox.next({ path, fault: 'late', ms: 2000 })
    const oldList = page.waitForResponse(`**${path}*`)
    // Pulls the list down by 400px to load it again.
    await swipe(page, [180, 200], [180, 600])
    await tap(page, row)
    await expect(button(page, step)).toBeVisible()
    await page.goBack()
    // The check waits until the late list has arrived and been drawn, since it is this list that
    // could bring the unread mark back.
    await oldList
    await atRest(page)
    await expect(unread).toHaveCount(0)
  })

test('an article is found by its tag, and back closes its share sheet first', async ({ page, openPhone }) => {
  await openPhone('pages/home/findPage/findPage')
  // The end of one tag's articles leads to the start of the next one's.
  await page.locator('.list-row').last().scrollIntoViewIfNeeded()
  await page.getByRole('tab', { name: '保养课堂' }).click()
  await expect(button(page, /链条保养/)).toBeInViewport({ ratio: 1 })
  await expect(topPage(page).getByText('查看详情')).not.toBeInViewport()
  await tap(page, /链条保养/)
  await expect(page.frameLocator('iframe').getByText('中性清洗剂')).toBeVisible()
  await tap(page, '分享')
  await expect(page.getByText('取消分享')).toBeVisible()
  // The first step back is spent on the share sheet, so the address must still be the article's.
  await page.goBack()
  await expect(page.getByText('取消分享')).toBeHidden()
  await expect(page).toHaveURL(/findPage\/webview$/)
})

test('language and session outlast a cleared cache and a restart; logging out needs no network', async ({
  page,
  context,
  openPhone,
  expectedErrors,
}) => {
  // With the network cut off below, failed requests are part of the test.
  expectedErrors.push(/ERR_|http reqeust error/)
  await openPhone('pages/baseInfo/systemSettings/systemSettings')
  await tap(page, /^清除缓存/)
  await expect(page.getByText('缓存已清除')).toBeVisible()
  await tap(page, /^多语言/)
  await tap(page, 'English')
  await expect(page).toHaveURL(/userCar$/)
  // A new document keeps nothing in memory, so the English labels and the open session must come
  // from what was stored.
  await page.reload()
  await tap(page, 'Me')
  await tap(page, 'Account and security')
  await expect(page.getByRole('switch')).toBeVisible()

  // Picks the stored vehicle data by the end of the key, because the part before it may differ
  // between riders.
  const positions = () =>
    page.evaluate(() => Object.keys(localStorage).filter((key) => key.endsWith('/carRealTimeData')))
  expect(await positions()).toHaveLength(1)
  // Cut off just before the logout, which must then remove the stored data without any answer from
  // the back-end.
  await context.route('**/openApi/**', (route) => route.abort())
  await tap(page, 'Log out')
  await expect(page).toHaveURL(/enterLogin$/)
  expect(await positions()).toEqual([])
})
