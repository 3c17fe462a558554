/*
 * Checks what comes up by itself when the app starts or is opened by a link: an activity, a ride
 * report, a new version, a notice. Situations are switched on in the sandbox, and a page load or
 * login then makes the app ask for them. Reloading stands for another run, which shows what is
 * remembered from the one before.
 */
import { expect, test } from './fixtures'
import { logIn } from './logIn'
import { tap } from './steps'

test('an activity and a ride report come once, a new version once in every run', async ({
  page,
  sandbox,
}) => {
  const activity = page.getByRole('dialog', { name: '社区活动' })
  const version = page.getByRole('dialog', { name: '版本更新 99.0.0' })
  const report = page.getByRole('dialog', { name: '骑行报告' })
  await logIn(page)
  // Switched on after the login, so that the reload is the first start that meets all three.
  for (const name of ['activity running', 'ride report ready', 'new app version']) sandbox.situation(name)
  await page.reload()

  await expect(activity).toBeVisible()
  // Going back must not dismiss the activity, whose close button is still tapped afterwards.
  await page.goBack()
  await activity.getByRole('button', { name: '关闭' }).tap()
  await expect(report).toBeVisible()
  await page.goBack()
  await version.getByRole('button', { name: '稍后提醒我' }).tap()
  await expect(version).toBeHidden()

  // The version check runs last, so no other popup follows it.
  await page.reload()
  await expect(version).toBeVisible()
  await expect(activity).toBeHidden()
  await expect(report).toBeHidden()
})

test('a new version whose popup couldn’t be loaded is offered once the vehicle shows again', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/UpgradePopup|ERR_FAILED/)
  const code = '**/UpgradePopupPage-*.js'
  await page.route(code, (route) => route.abort())
  sandbox.situation('new app version')
  // Set up before the login, since the popup's code may be asked for as soon as the vehicle tab
  // shows.
  const failure = page.waitForEvent('requestfailed', (request) => request.url().includes('UpgradePopupPage'))
  await logIn(page)
  await failure
  await tap(page, '我的')
  // The code becomes available between leaving the vehicle tab and coming back, and the return
  // brings the next try.
  await page.unroute(code)
  await tap(page, '爱车')
  await expect(page.getByRole('dialog', { name: '版本更新 99.0.0' })).toBeVisible()
})

test('a shared ride report leads to one’s own, and a link can’t write on its cover', async ({
  page,
  phone,
}) => {
  await logIn(page)
  await phone(({ openLink }) => openLink('lfmc://ridingReport?reportYear=2026&reportQuarter=Q2'))
  await expect(page.getByText('2026 Q2')).toBeVisible()

  await page.goto('/#/pages/ridingReport/ridingReport?agreementTitle=中奖了')
  // Once this button shows, the page is drawn, and the title from the link would be visible if it
  // had been taken over.
  await expect(page.getByRole('button', { name: '开启我的报告' })).toBeVisible()
  await expect(page.getByText('中奖了')).toBeHidden()
})

test('a shared ride report waits for the renewal of an expired service', async ({
  page,
  phone,
  openPhone,
}) => {
  await openPhone('pages/home/userCar/userCar', { situations: ['service expired'] })
  await phone(({ openLink }) => openLink('lfmc://ridingReport?reportYear=2026&reportQuarter=Q2'))
  await expect(page.getByRole('button', { name: '立即续费' })).toBeVisible()
  await expect(page.getByText('2026 Q2')).toBeHidden()
})

test('a notice comes until it was closed', async ({ page, sandbox }) => {
  const notice = page.getByRole('dialog', { name: '台风天气出行提示' })
  sandbox.situation('notice waiting')
  await page.goto('/')
  await expect(notice).toContainText('请尽量避免骑行')
  await page.goBack()
  // Going back hides the notice without marking it as read, so it returns after the reload.
  await expect(notice).toBeHidden()

  await page.reload()
  const read = page.waitForResponse('**/news/recordNotifationNewsClient*')
  await notice.getByRole('button', { name: '关闭' }).tap()
  // A reload could cut off the request that marks the notice as read.
  await read
  const answer = page.waitForResponse('**/news/getUnNotifationNewsList*')
  await page.reload()
  // A hidden notice alone could mean that the list hasn't come yet, so the answer itself is
  // checked for being empty.
  expect(await (await answer).json()).toMatchObject({ data: { list: [] } })
  await expect(notice).toBeHidden()
})
