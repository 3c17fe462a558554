/*
 * Checks that drafts, messages, posts and points stay with the member who began them when somebody
 * else logs in. Where a slow network is staged, a request is held, the login changes, the request
 * is released, and the sandbox's world is then compared with what it should still be. A request
 * that was rightly dropped leaves no trace on the page, so these tests need a moment after which
 * nothing more can follow: either atRest or a later message by the new member. The login forms are
 * filled by password, for which the sandbox is first put into the matching situation.
 */
import type { FrameLocator, Page } from '@playwright/test'
import type { Sandbox } from '../sandbox/server'
import { chatBetween } from '../sandbox/world/community/chats'
import { ledger } from '../sandbox/world/community/ledger'
import { members } from '../sandbox/world/community/members'
import { posts } from '../sandbox/world/community/posts'
import { SAMPLE } from '../sandbox/world/community/samplePosts'
import { expect, test } from './fixtures'
import { logIn } from './logIn'
import { atRest, watchRequests } from './rest'
import { choose, expectPage, expectText, hold, openSecondTab, tap } from './steps'
import { newestPost, saveDraft, SEND } from './writing'

// Who is logged in is the same in every open tab.

const FIRST = '13800000001'
const SECOND = '13800000002'

test('a logout and a login in one tab of the phone app reach the other', async ({ page, context }) => {
  await logIn(page)
  const other = await openSecondTab(context, page)
  await expectText(other, '追风 500')

  await tap(page, '我的')
  await tap(page, '账号与安全')
  await tap(page, '登出')
  await expectPage(other, 'pages/login/enterLogin')

  // Only the first tab logs in. The loop then expects both to have arrived at the same page before
  // either is tapped.
  await logIn(page, SECOND)
  for (const tab of [page, other]) {
    await expectPage(tab, 'pages/home/userCar/userCar')
    await tap(tab, '我的')
    await expectText(tab, '周末骑士')
  }
})

const POST = 'packageA/post-page/post-page'

/**
 * Accepts a frame as well as a page, because the form also appears in the community's iframe
 * inside the phone app. It stops short of logging in; the caller presses 登录.
 */
async function fillPasswordLogin(at: Page | FrameLocator, account: string): Promise<void> {
  await at.getByRole('textbox', { name: '手机号/邮箱' }).fill(account)
  await at.getByRole('textbox', { name: '密码' }).fill('ride2025')
  await at.getByRole('checkbox', { name: /已阅读并同意/ }).check()
}

/** A member of the community logs out, and another one logs in. */
async function changeMember(page: Page, account: string): Promise<void> {
  // Moves within the running app instead of loading an address, so that work the last member left
  // waiting is still there when the next one logs in.
  await page.evaluate(() => window.__phone?.pages.show('packageA/set/set'))
  await tap(page, '退出登录')
  await choose(page, '确定')
  await page.evaluate(() => window.__phone?.pages.show('user/login-reg/adminlogin'))
  await fillPasswordLogin(page, account)
  await tap(page, '登录')
  await expectPage(page, 'pages/index/index')
  // Callers go on to use window.__phone with ?., which would skip the step without an error if the
  // object were not there yet.
  await page.waitForFunction(() => window.__phone)
}

async function openComment(page: Page) {
  await page.locator('footer').getByRole('button').first().tap()
  return page.getByRole('textbox')
}

for (const [name, isDeaf] of [
  ['an open tab', false],
  ['a tab that slept meanwhile', true],
] as const) {
  test(`${name} follows another login in the community, and a text stays with its writer`, async ({
    page,
    context,
    sandbox,
    openCommunity,
  }) => {
    sandbox.situation('login by password only')
    await openCommunity(POST, { query: { id: SAMPLE.article } })
    const other = await openSecondTab(context, page)
    if (isDeaf) {
      // Browsers announce a change of localStorage to the other tabs by a storage event. An init
      // script runs before the page's own scripts, so this listener comes first and keeps the
      // event from those added later. It takes effect only with the next load, hence the reload.
      await other.addInitScript(() =>
        addEventListener('storage', (event) => event.stopImmediatePropagation()),
      )
      await other.reload()
    }
    await (await openComment(other)).fill('下次带上我')

    await changeMember(page, SECOND)
    // Having heard nothing, this tab still shows the first member's text. 发送 is the moment when it
    // has to notice the new login, and the text must not go out under it.
    if (isDeaf) await tap(other, '发送')
    await expect(await openComment(other)).toHaveValue('')
    const comments = posts(sandbox.world).byId(SAMPLE.article)?.comments ?? []
    expect(comments.filter(({ text }) => text === '下次带上我')).toEqual([])

    await changeMember(page, FIRST)
    // A deaf tab isn't told of the first member's return either; loading it again makes it look.
    if (isDeaf) await other.reload()
    await expect(await openComment(other)).toHaveValue('下次带上我')
    await tap(other, '发送')
    await expect.poll(() => comments[0]?.author.nickname).toBe('山野的风')
  })
}

test("messages that wait for a slow answer are never sent as the next member's", async ({
  page,
  sandbox,
  openCommunity,
}) => {
  // Passes over the first member, who starts the chat. The second logs in later, and the third is
  // the partner both of them write to.
  const [, next, partner] = members(sandbox.world).all
  if (!next || !partner) throw new Error('There are too few members.')
  const query = { id: `im${partner.uid}`, uid: partner.uid, uname: partner.nickname }
  const chat = `packageA/im/chat?${new URLSearchParams(query)}`
  const write = async (text: string) => {
    await page.getByRole('textbox').fill(text)
    await tap(page, '发送')
  }
  sandbox.situation('login by password only')
  await openCommunity('packageA/im/chat', { query })
  const release = await hold(page, 'agapi/im/send')
  await write('到哪了')
  // The first message is stuck in the held request, so this one is written while that is still
  // unanswered. Neither may go out after the change of login.
  await write('我们出发了')
  await page.goBack()
  await changeMember(page, SECOND)
  release()

  // Once this has arrived, whatever waited has had its turn.
  await page.evaluate((url) => window.__phone?.pages.show(url), chat)
  await write('你好')
  const { lines } = chatBetween(sandbox.world, next, partner)
  // toEqual wants this one line and no other, so an older text sent under the new login would fail
  // here.
  await expect.poll(() => lines.map(({ content }) => content)).toEqual(['你好'])
})

test('a post that waits on a slow network never becomes the next member’s', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const newest = newestPost(sandbox)?.id
  sandbox.situation('login by password only')
  await openCommunity('user/publish/weibo')
  await page.getByPlaceholder('分享这一刻的想法').fill('只写给自己看')
  // Spoils the answer to saving the draft, which makes the page speak of the network before the
  // post itself is sent.
  sandbox.next({ path: SEND, fault: 'malformed' })
  await saveDraft(page)
  await expect(page.getByText(/网络/)).toBeVisible()

  // Drops the leading slash, which sandbox.next is given in its paths and hold is not.
  const release = await hold(page, SEND.slice(1))
  await tap(page, '发布')
  await choose(page, '确定')
  await page.goBack()
  await changeMember(page, SECOND)
  release()
  await atRest(page)
  expect(newestPost(sandbox)?.id).toBe(newest)
})

/**
 * Covers both members between whom the login changes, in a fixed order, so one comparison shows
 * that neither has paid.
 */
const pointsOfBoth = ({ world }: Sandbox) =>
  members(world)
    .all.slice(0, 2)
    .map(({ uid }) => ledger(world).of(uid).balance('score'))

test('points that wait on a slow network are never taken from the next member', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const before = pointsOfBoth(sandbox)
  sandbox.situation('login by password only')
  // Held before the page opens. The order for 50 points is then still waiting when the login
  // changes, and would lower a balance if it went through afterwards.
  const release = await hold(page, 'agapi/loot/numbers')
  await openCommunity('packageD/blind-box/gem-detail', { query: { id: 82 } })
  await tap(page, '50积分夺宝')
  await choose(page, '确定')
  await changeMember(page, SECOND)
  release()
  await atRest(page)
  expect(pointsOfBoth(sandbox)).toEqual(before)
})

test('points are safe inside the phone app, too, where another member may log in after a changed password', async ({
  page,
  sandbox,
}) => {
  const before = pointsOfBoth(sandbox)
  const community = page.frameLocator('iframe')
  const press = (name: string) => community.getByRole('button', { name, exact: true }).last().tap()
  // Changing only the hash doesn't reload a document, so the community in the frame turns to
  // another page while its held request lives on.
  const show = (route: string) =>
    page
      .frames()
      .at(-1)
      ?.evaluate((address) => (location.hash = address), `/${route}`)
  sandbox.situation('login by password only')
  // Begins before the login, so that the requests made from there on are known when atRest is
  // awaited at the end.
  watchRequests(page)
  await logIn(page)
  await tap(page, '社区')
  await expect(community.locator('[data-page="pages/index/index"]')).toBeVisible()
  const release = await hold(page, 'agapi/loot/numbers')
  await show('packageD/blind-box/gem-detail?id=82')
  await press('50积分夺宝')
  await press('确定')

  // No logout comes first: the form is opened while the first member is still logged in, unlike in
  // changeMember.
  await show('user/login-reg/adminlogin')
  await fillPasswordLogin(community, SECOND)
  await press('登录')
  await expect(community.locator('[data-page="pages/index/index"]')).toBeVisible()
  release()
  await show('pages/user/index')
  // The second member's name proves that the new login is in force before the balances are
  // compared.
  await expect(community.getByText('周末骑士').first()).toBeVisible()
  await atRest(page)
  expect(pointsOfBoth(sandbox)).toEqual(before)
})
