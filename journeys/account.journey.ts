/*
 * Walks through password and code login, a lapsed session and the customer service chat, finding
 * elements by the texts and roles a rider perceives. The tests steer the server through `sandbox`:
 * `situation` changes the state of its world, and `next` delays the coming answer of one path.
 * Where the screen doesn't tell enough, they read or change the world itself, as with the code
 * that was sent.
 */
import type { Page } from '@playwright/test'
import { postbox } from '../sandbox/world/postbox'
import { expect, test } from './fixtures'
import { fillLogin, logIn } from './logIn'

const loginButton = (page: Page) => page.getByRole('button', { name: '登 录' })

test('a rider logs in with a password, agreements first', async ({ page }) => {
  await fillLogin(page, '13800000001', 'ride2024')
  // Enter in the first field moves on to the password instead of submitting.
  await page.getByPlaceholder('手机号或邮箱').press('Enter')
  await expect(page.getByPlaceholder('请输入密码')).toBeFocused()
  await loginButton(page).tap()
  await expect(page.getByText('请先阅读并同意用户协议和隐私协议')).toBeVisible()
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(page.getByRole('checkbox')).toBeChecked()

  // The dialog has ticked the box, but logging in takes another tap. This one gets as far as the
  // password check, which 'ride2024' fails.
  await loginButton(page).tap()
  await expect(page.getByText('账号或密码错误')).toBeVisible()
  await expect(page.getByRole('alert')).toContainText('可以改用验证码登录')

  await page.getByPlaceholder('请输入密码').fill('ride2025')
  await loginButton(page).tap()
  await expect(page).toHaveURL(/userCar$/)
  await page.getByRole('button', { name: '我的', exact: true }).tap()
  await expect(page.getByText('山野的风')).toBeVisible()
})

test('what is typed while a login is being checked is neither shown nor sent', async ({ page, sandbox }) => {
  await fillLogin(page, '13800000001', 'ride2024')
  await page.getByRole('checkbox').check()
  sandbox.next({ path: '/openApi/user/pwd/login', fault: 'late', ms: 1500 })
  const password = page.getByPlaceholder('请输入密码')
  await password.press('Enter')
  // Goes to the focused field as raw key presses. `fill` would wait until the field can be edited
  // again, and so miss the 1.5 seconds in which the login is pending.
  await page.keyboard.type('x')
  await expect(page.getByRole('alert')).toContainText('请核对账号和密码')
  await expect(password).toHaveValue('ride2024')
})

test('a code logs in once it is right', async ({ page, sandbox }) => {
  await page.goto('/#/pages/login/enterLogin')
  await page.getByRole('checkbox').check()
  await page.getByPlaceholder('请输入手机号').fill('13800000002')
  await page.getByRole('button', { name: '发送验证码' }).tap()
  await expect(page.getByRole('button', { name: /^\d+s$/ })).toBeDisabled()

  const code = postbox(sandbox.world).sent.at(-1)?.code ?? ''
  sandbox.situation('codes expired')
  await page.getByPlaceholder('请输入验证码').fill(code)
  await loginButton(page).tap()
  await expect(page.getByRole('alert')).toContainText('可以重新发送')

  // Dating the message to the present makes the same code valid again, so the second tap succeeds
  // without a new one.
  postbox(sandbox.world).sent.at(-1)!.sentAt = sandbox.world.now
  await loginButton(page).tap()
  await expect(page).toHaveURL(/userCar$/)
})

test('a lapsed session leads back to the login page, says so, and loses no text', async ({
  page,
  sandbox,
}) => {
  const editNickname = async () => {
    await page.getByRole('button', { name: '我的', exact: true }).tap()
    await page.getByRole('button', { name: /^山野的风/ }).tap()
    await page.getByRole('button', { name: /^昵称/ }).tap()
  }
  await logIn(page)
  await editNickname()
  await page.getByPlaceholder('请输入昵称').fill('晚风')
  sandbox.situation('login lapsed')
  await expect(page.getByText('当前账号已退出，请重新登录')).toBeVisible()
  await expect(loginButton(page)).toBeVisible()

  await logIn(page)
  await editNickname()
  // The nickname was never submitted, so it can only come from a draft that outlived both the
  // lapse and the new login.
  await expect(page.getByPlaceholder('请输入昵称')).toHaveValue('晚风')
})

test('what was being asked when the session lapsed is out of the way of the login', async ({
  page,
  sandbox,
  openPhone,
}) => {
  await openPhone('pages/baseInfo/systemSettings/systemSettings')
  await page.getByRole('button', { name: /^多语言/ }).tap()
  await expect(page.getByRole('dialog')).toBeVisible()
  sandbox.situation('login lapsed')
  await expect(loginButton(page)).toBeVisible()
  await expect(page.getByRole('dialog')).toBeHidden()
})

test('customer service knows who asks and what they ride', async ({ page }) => {
  await logIn(page)
  await page.getByRole('button', { name: '我的', exact: true }).tap()
  await page.getByRole('button', { name: '在线客服' }).tap()
  const chat = page.frameLocator('iframe')
  await expect(chat.getByText('山野的风，您好')).toBeVisible()

  // `frames()` doesn't wait, so the greeting has to be seen first. The chat's address carries the
  // customer as JSON in `otherParams`.
  const frame = page.frames().at(-1)
  const customer = JSON.parse(new URL(frame?.url() ?? '').searchParams.get('otherParams') ?? '')
  expect(customer).toMatchObject({ userPhone: '13800000001', carModels: expect.stringContaining('+') })
})
