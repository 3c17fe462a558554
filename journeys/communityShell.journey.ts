/*
 * Drives the phone's gallery page that holds the community in an iframe, and checks the border
 * between the two: the page stack inside, the separate storages, messages both ways and the ways
 * to close it. Most tests start with openCommunity, whose press helper clicks inside the frame,
 * while the phone's own buttons are clicked through page. An iframe count of 0 is the sign that
 * the web view has closed.
 */
import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'
import { expectAttacksToFail, OUTSIDE, REFUSALS, serveOutsidePage } from './outsidePage'
import { takesTouches } from './steps'

/**
 * Doesn't wait for the community to load: the frame locator is resolved anew at each use, so the
 * first press or expectation does the waiting.
 */
async function openCommunity(page: Page) {
  await page.goto('/#/gallery/index')
  await page.getByRole('button', { name: '在手机里打开社区' }).click()
  const community = page.frameLocator('iframe')
  // The page below stays visible until the new one has loaded.
  const press = (name: string) => community.getByRole('button', { name, exact: true }).last().click()
  return { community, press }
}

test('community pages come and go inside the web view', async ({ page }) => {
  const { community, press } = await openCommunity(page)

  await press('打开同一页')
  await expect(community.getByText('第 2 个，共 2 层')).toBeVisible()
  await press('换成同一页')
  // The first number counts the pages made, the second the layers: opening gave page 2 on layer 2,
  // replacing gives page 3 while the stack stays at 2.
  await expect(community.getByText('第 3 个，共 2 层')).toBeVisible()
  await press('打开未知页面')
  await expect(community.getByText('页面不存在')).toBeVisible()

  await press('切换到“我的”')
  await expect(community.getByText('第 3 个')).toHaveCount(0)
  expect(page.frames()[1]?.url()).toMatch(/#\/pages\/user\/index$/)

  // None of this is in the browser's history: one step closes the phone's page.
  await page.goBack()
  await expect(page.locator('iframe')).toHaveCount(0)
  await expect(page.getByRole('heading', { name: '组件一览' })).toBeVisible()
})

test('emptying one storage leaves the other whole', async ({ page }) => {
  const { community, press } = await openCommunity(page)

  await press('写入网页存储')
  await page.getByRole('button', { name: '清空手机存储' }).click()
  await press('换成同一页')
  await expect(community.getByText('网页的笔记')).toBeVisible()
  await expect(community.getByText('手机的笔记')).toBeHidden()

  await page.getByRole('button', { name: '写入手机存储' }).click()
  await press('清空网页存储')
  await expect(community.getByText('手机的笔记')).toBeVisible()
  await expect(community.getByText('网页的笔记')).toBeHidden()
})

test('phone and community speak to each other, and the community closes its page', async ({ page }) => {
  const { community, press } = await openCommunity(page)
  await expect(community.getByText('第 1 个，共 1 层')).toBeVisible()

  await page.getByRole('button', { name: '呼叫网页' }).click()
  // The quotes, the bracket and the backslash would end a script string early if the text were put
  // into one unescaped, so it must arrive whole.
  await expect(community.getByText(`'"); close() //\\`)).toBeVisible()

  await press('给手机发消息')
  await expect(page.getByText('[{"action":"hello","n":1},{"action":"hello","n":2}]')).toBeVisible()
  await press('返回手机')
  await expect(page.locator('iframe')).toHaveCount(0)
})

test.describe('on iOS', () => {
  test.use({ phoneState: { os: 'ios' } })

  test('a swipe from the edge reaches the phone through the web view', async ({ page }) => {
    const { community } = await openCommunity(page)
    await expect(community.getByText('第 1 个，共 1 层')).toBeVisible()

    await takesTouches(page)
    await page.mouse.move(5, 600)
    await page.mouse.down()
    await page.mouse.move(200, 600)
    await page.mouse.up()
    await expect(page.locator('iframe')).toHaveCount(0)
  })
})

test.describe('an outside page', () => {
  test.use({ expectedErrors: [REFUSALS] })

  test('reaches neither the storage nor the phone', async ({ page }) => {
    await serveOutsidePage(page)
    await page.goto(`/#/gallery/web?src=${OUTSIDE}`)

    await expectAttacksToFail(page.frameLocator('iframe'))
    // The note is still there and the list of received messages is still empty, so neither a
    // deletion nor a message got across.
    await expect(page.getByText('手机的笔记')).toBeVisible()
    await expect(page.getByText('[]')).toBeVisible()
  })
})
