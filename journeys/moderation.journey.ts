/*
 * Follows moderators through their queues, through muting and inviting, and through the dashboard,
 * with the sandbox's records prepared before a page opens and read again afterwards. The first
 * journey is one chain around a single member, who is refused, invited, muted and unmuted, so its
 * steps can't change places. Refusals are staged with sandbox.next just before the tap that should
 * meet them, and the same call also supplies whole answers. The remaining tests turn to members
 * without rights, to answers that lack data and to the edge of the screen.
 */
import { applications, apply } from '../sandbox/world/community/applications'
import { boards } from '../sandbox/world/community/boards'
import { noticesOf } from '../sandbox/world/community/notices'
import { members } from '../sandbox/world/community/members'
import { posts } from '../sandbox/world/community/posts'
import { reports } from '../sandbox/world/community/reports'
import { SAMPLE } from '../sandbox/world/community/samplePosts'
import { expect, test } from './fixtures'
import { trusting } from './prepare'
import { snap } from './sheets/snap'
import { expectPage } from './steps'

test('a moderator works through the queues, mutes and unmutes, and invites', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const { world } = sandbox
  const board = boards(world)[0]!
  const member = members(world).byId('100202')!
  // The member has to be outside the board, because they apply to it next and are invited to it
  // later.
  board.members.delete(member.uid)
  apply(world, { board, member, kind: 'member' }, '刚提车，想找人一起骑')
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
  const bar = page.getByRole('group', { name: '批量处理' })
  // Reads the world anew at each call, which lets expect.poll repeat it until the notice has
  // arrived.
  const lastNotice = () => noticesOf(world, member)[0]?.content
  const [reported] = reports(world)
  // A reported item without text must still be reachable: 查看内容 is looked for once the queue is
  // open.
  if (reported) Object.assign(reported.subject, { text: '' })

  await openCommunity('user/admin/mine')
  // Refuses the panel's first request, so that 重试 has to appear and bring the panel up.
  sandbox.next({ path: '/agapi/com/forumInfoAdmin', fault: 'refused' })
  await button('进入管理面板').tap()
  await button('重试').tap()
  await button(/^内容审核 ?\d/).tap()
  await button('通过').first().tap()
  await expect(page.getByText('当前没有内容需要审核')).toBeVisible()
  expect(posts(world).byId(SAMPLE.inReview)?.isInReview).toBe(false)
  await page.goBack()

  await button(/^举报处理/).tap()
  await expect(button('查看内容')).toBeVisible()
  await button(/^环千岛湖/).tap()
  await button('更多').first().tap()
  await button('删帖').tap()
  await button('删除').last().tap()
  await expect(page.getByText('暂无待处理的举报')).toBeVisible()
  await page.goBack()

  await button(/^用户申请/).tap()
  await page.getByRole('checkbox', { name: member.nickname }).check()
  await bar.getByRole('button', { name: '拒绝' }).tap()
  await page.getByPlaceholder('请输入拒绝理由...').fill('请先完善资料')
  // The first 确定 meets the refusal. The second has to deliver the same reason without it being
  // typed again, which the member's notice then proves.
  sandbox.next({ path: '/agapi/com/reviewForumMember', fault: 'refused' })
  await button('确定').tap()
  await expect(page.getByText('系统繁忙，请稍后再试')).toBeVisible()
  await button('确定').tap()
  await expect.poll(lastNotice).toContain('请先完善资料')
  // Takes whoever is left after the refusal, so the queue runs empty no matter how many
  // applications it began with.
  await page.getByRole('checkbox', { name: '全选' }).check()
  await bar.getByRole('button', { name: '通过' }).tap()
  await expect(page.getByText('暂无用户加入申请')).toBeVisible()
  await page.goBack()

  await button('邀请成员').tap()
  const found = page.getByRole('checkbox', { name: member.nickname })
  await page.getByRole('searchbox').fill('小林')
  await button('搜索').tap()
  await expect(found).toBeVisible()
  // Clearing the word has to clear the result without another tap on 搜索. The search is then
  // repeated, because the member can be ticked only while they are listed.
  await page.getByRole('searchbox').fill('')
  await expect(found).toHaveCount(0)
  await page.getByRole('searchbox').fill('小林')
  await button('搜索').tap()
  await found.check()
  await snap(page, 'a rider to invite')
  await button(/^立即邀请/).tap()
  await expect(page.getByText('邀请成功')).toBeVisible()
  // Accepts for the invited member by calling the notice's own callback, with no page of theirs
  // open. The member list visited next is expected to contain them.
  noticesOf(world, member)[0]?.onAccept?.()
  await page.goBack()

  await button('成员列表').tap()
  await button(`管理${member.nickname}`).tap()
  await button('禁言').tap()
  await button('7 天').tap()
  await button('确定').tap()
  await expect.poll(lastNotice).toContain('禁言 7 天')
  // As long as the dialog waits for its answer, going back would only close it.
  await expect(button('确定')).toBeHidden()
  await page.goBack()

  await button('禁言列表').tap()
  // Takes the head of the list. Had that been someone else, the member's name would still stand
  // there and their last notice would not speak of 已解除.
  await button('解除禁言').first().tap()
  await button('确定').tap()
  await expect(button(member.nickname)).toBeHidden()
  expect(lastNotice()).toContain('已解除')
})

test('a member who moderates nothing is refused, and applies', async ({ page, sandbox, openCommunity }) => {
  // Shared by both pages, so that the refusal and the offer to apply concern the same account and
  // the same board.
  const member = { account: '13800000002', query: { fid: 345 } }
  await openCommunity('user/admin/review', member)
  await expect(page.getByText('没有权限')).toBeVisible()

  await openCommunity('packageA/forum-detail/index', member)
  await page.getByRole('button', { name: '申请成为版主' }).tap()
  await page.getByPlaceholder('请输入申请理由...').fill('每天都在线')
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(page.getByText('申请已提交')).toBeVisible()
  const [application] = applications(sandbox.world)
  expect(application).toMatchObject({ kind: 'moderator', reason: '每天都在线' })

  // Once they are let in, the page that was left open is a moderator's.
  await page.evaluate(() => window.__phone?.pages.show('packageA/set/set'))
  await expectPage(page, 'packageA/set/set')
  // Granted directly in the world while the settings cover the board's page. That page was drawn
  // before the change, so going back has to bring it up to date.
  application?.board.moderators.add(application.member.uid)
  await page.goBack()
  await expectPage(page, 'packageA/forum-detail/index')
  await expect(page.getByRole('button', { name: '申请成为版主' })).toBeHidden()
})

test('the dashboard calls no queue empty that nobody has counted, and a reward names its board', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const answer = (data: unknown) => ({ code: 200, msg: 'ok', data })
  // Gives a history but no figures for the queues. The button must then be called 内容审核 and nothing
  // more: exact rules out a name with a number behind it, a 0 included.
  sandbox.next({ path: '/agapi/com/forumInfoAdmin', body: answer({ history: { fans: 4321 } }) })
  await openCommunity('user/admin/index')
  await expect(page.getByText('4321')).toBeVisible()
  await expect(page.getByRole('button', { name: '内容审核', exact: true })).toBeVisible()

  const reward = { do_nickname: '山野的风', thread: { summary: '环湖路书' }, forum: { name: '摄影' } }
  sandbox.next({ path: '/agapi/com/forumAdminScoreLogList', body: answer([reward]) })
  await page.getByRole('button', { name: '积分奖励' }).tap()
  await expect(page.getByText('摄影')).toBeVisible()
})

test.describe('on an iPhone without a home button', () => {
  test.use({ phoneState: { ...trusting, os: 'ios', hasNotch: true } })

  test("the last entry of a page stays clear of the screen's edge", async ({ page, openCommunity }) => {
    await openCommunity('user/admin/index', { query: { fid: 345 } })
    const entry = page.getByRole('button', { name: '积分奖励' })
    // The browser limits 10,000 to the furthest position there is, so this reaches the end
    // whatever the length of the page.
    await entry.evaluate((element) => element.closest('.scroller')?.scrollTo(0, 10_000))
    const { y = 0, height = 0 } = (await entry.boundingBox()) ?? {}
    // 812 less 34 is 778: the lower edge of the entry, its top plus its height, has to lie above
    // that line.
    expect(y + height).toBeLessThan(812 - 34)
  })
})
