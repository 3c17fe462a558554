/*
 * Checks what the community's pages have in common: following, text that outlasts a lapsed
 * session, posts, posters and the menu in WeChat. Some tests use the gallery of components, either
 * inside the phone app or at its own address, and others open whole pages with openCommunity.
 * Delays, refusals and lapsed sessions are prepared in the sandbox before the tap or load that is
 * to meet them.
 */
import type { Page } from '@playwright/test'
import { acceptAnAnswer } from '../sandbox/community/questions'
import { SAMPLE } from '../sandbox/world/community/samplePosts'
import { openCommunityGallery } from './communityGallery'
import { expect, test } from './fixtures'
import { expectPage, logInAgain, tap } from './steps'

const GALLERY = '/hybrid/html/cmty/index.html#/gallery/index'

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).first().tap()

test.use({ expectedErrors: [/none\.svg/] })

test('following shows at once, and a refusal takes it back', async ({ page, sandbox }) => {
  const community = await openCommunityGallery(page)
  const button = community.locator('.follow-button').first()

  // The answer takes 2000 ms while the checks on the button allow 1000, so a text that changes in
  // time comes from the page and not from the answer. Without a body the answer is the usual one,
  // only late.
  const answerLate = (body?: object) =>
    sandbox.next({ path: '/agapi/user/follow', fault: 'late', ms: 2000, body })

  answerLate()
  await button.tap()
  await expect(button).toHaveText('已关注', { timeout: 1000 })
  await expect(community.getByText('关注成功')).toBeVisible()

  // The rider is followed by now, so this tap unfollows. The button reads 关注 at once and returns
  // to 已关注 when the refusal arrives.
  answerLate({ code: 400, msg: 'error', data: { info: '今天的操作太多了' } })
  await button.tap()
  await expect(button).toHaveText('关注', { timeout: 1000 })
  await expect(community.getByText('今天的操作太多了')).toBeVisible()
  await expect(button).toHaveText('已关注')
})

test('a lapsed session comes back to the same page, with the typed text', async ({ page, sandbox }) => {
  const community = await openCommunityGallery(page)
  const field = community.getByPlaceholder('重新登录后还在的文字')
  await field.fill('下次一起')

  const body = { code: 400, msg: 'error', data: { info: '请先登录', need_login: 1 } }
  sandbox.next({ path: '/agapi/user/follow', body })
  const login = page.waitForResponse(/userWebsiteAutoLogin/)
  await community.locator('.follow-button').first().tap()
  // The text is in the field before the login as well, so it is checked only after the login has
  // been answered.
  await login
  await expect(field).toHaveValue('下次一起')
})

for (const [title, route, label, typed, button] of [
  ['a card number', 'packageB/rcard/exchange', '请输入6位卡号', '202612', '立即兑换'],
  ['a nickname', 'packageB/publish/edit-nickname', '请输入昵称', '林间', '保存'],
  ['a fee', 'packageB/publish/post-circusee', '分值', '8', '确 定'],
] as const) {
  test(`${title} is still there after a lapsed session`, async ({ page, sandbox, openCommunity }) => {
    await openCommunity(route, { prepare: acceptAnAnswer, query: { fid: SAMPLE.ownQuestion } })
    await page.getByLabel(label).fill(typed)
    // The session ends after the typing, so the button's request is the first to notice.
    sandbox.situation('login lapsed')
    await tap(page, button)
    await logInAgain(page, sandbox)
    await expectPage(page, route)
    await expect(page.getByLabel(label)).toHaveValue(typed)
  })
}

test('a page whose first load meets a lapsed session leads to the login', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const body = { code: 400, msg: 'error', data: { info: '请先登录', need_login: 1 } }
  // Has to be in place before the page opens, as its first load is what should be refused.
  sandbox.next({ path: '/agapi/user/getMyCollectList', body })
  await openCommunity('packageA/ucenter-list/page-collect')
  await press(page, '去登录')
  await expect(page).toHaveURL(/ophonelogin/)
  // The page is remembered so that the login can lead back to it.
  expect(await page.evaluate(() => localStorage.getItem('web:loginRedirectUrl'))).toContain('page-collect')
})

test('a post does no harm, and warns before it leads away', async ({ page }) => {
  await page.goto(GALLERY)
  // The picture above the button loads once it is near, and moves the button.
  const picture = page.locator('.post img[src*=landscape]').first()
  await picture.scrollIntoViewIfNeeded()
  await expect(picture).toHaveJSProperty('complete', true)
  await press(page, '恶意长帖')
  await page.getByText('点这里').first().tap()
  // Attached is enough, since in a long post the text may lie out of sight. It shows that the post
  // is still there after the tap on its link.
  await expect(page.getByText('风很大').first()).toBeAttached()

  await press(page, '普通帖子')
  await page.getByText('这里', { exact: true }).tap()
  await expect(page.getByText('https://example.com/tools')).toBeVisible()
  await press(page, '取消')
  await expect(page).toHaveURL(/gallery\/index/)

  await page.evaluate(() => location.assign('#/packageB/publish/outer-link?url=https://example.com/login'))
  await expect(page.getByText('https://example.com/login')).toBeVisible()
  // The address is only shown as text; the outer page must not be loaded into a frame.
  await expect(page.locator('iframe')).toHaveCount(0)
})

test('a poster can be kept as a picture', async ({ page }) => {
  await page.goto(GALLERY)
  await page.getByText('ForumPoster').tap()
  // Waiting starts before the tap, or a quick download could be missed.
  const download = page.waitForEvent('download')
  await press(page, '保存图片到手机')
  expect((await download).suggestedFilename()).toBe('picture.png')
  await expect(page.getByText('保存成功')).toBeVisible()
  await expect(page.getByRole('button', { name: '保存图片到手机' })).toBeHidden()
})

test.describe('in WeChat', () => {
  test.use({ phoneState: { browser: 'wechat' } })

  test('a poster is saved by a long press, as nothing can be downloaded there', async ({ page }) => {
    await page.goto(GALLERY)
    await page.getByText('ForumPoster').tap()
    await press(page, '保存图片到手机')
    await expect(page.getByText('长按保存图片')).toBeVisible()
    // A data: address holds the picture itself, so a long press has the whole image to save.
    await expect(page.getByRole('img', { name: '长按保存图片' })).toHaveAttribute('src', /^data:image/)
  })

  test('the menu shares the page that shows, also after coming back to it', async ({
    page,
    openCommunity,
  }) => {
    // Turns all that is shared into one string, so the part may stand in the title, the link or
    // elsewhere. It polls because the page sets this in its own time.
    const expectShared = (part: string) =>
      expect
        .poll(() => page.evaluate(() => JSON.stringify(Reflect.get(window.jWeixin ?? {}, 'shared'))))
        .toContain(part)

    for (const [route, id, part] of [
      ['packageA/ucard/ucard', 200004, '给你介绍一个新朋友'],
      ['packageA/channel/detail', 12, '摩旅'],
      ['packageB/product/product', 1001, '碳纤维半盔'],
      ['packageC/immersive-browse/immersive-browse', SAMPLE.video, 'isShare=1'],
    ] as const) {
      await openCommunity(route, { query: { id } })
      await expectShared(part)
      await page.evaluate(() => window.__phone?.pages.show('packageA/set/set'))
      // Shows that the shared data did change in between. Otherwise the check after going back
      // could pass on what was left from before.
      await expectShared('packageA/set/set')
      await page.evaluate(() => history.back())
      await expectShared(part)
    }
  })
})
