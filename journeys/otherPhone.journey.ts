/*
 * Drives the phone app through pages that have gone stale: each test loads a page, changes the
 * sandbox's world from the test itself, and then acts on what the page still shows. The change is
 * made with `sandbox.situation` or by writing to the world's objects, and no test reloads the page
 * afterwards. The order of load, change and act matters, since a change made before the page loads
 * would simply be part of it.
 */
import { products, serviceOrders } from '../sandbox/world/serviceOrders'
import { teams } from '../sandbox/world/teams'
import { vehicles } from '../sandbox/world/vehicles'
import { expect, test } from './fixtures'
import { topPage } from './openPage'
import { button, choose, expectPage, tap } from './steps'

// The rider has a second phone, on which something was changed since a page of the first has loaded.

test('key cards that were deleted elsewhere leave the list', async ({ page, sandbox, openPhone }) => {
  await openPhone('pages/baseInfo/nfc/list')
  await tap(page, '备用卡的更多操作')
  sandbox.situation('no key cards')
  await choose(page, '删除')
  await choose(page, '确定')
  await expect(button(page, '备用卡的更多操作')).toBeHidden()

  // The first deletion takes one card off the page, so this one can still be opened although the
  // world no longer has it. Saving its name is what brings the list up to date.
  await tap(page, '随车主卡的更多操作')
  await choose(page, '编辑')
  await page.getByRole('textbox').fill('车库里')
  await tap(page, '保存')
  await expect(page.getByText('钥匙不存在')).toBeVisible()
  await expect(page.getByText('暂无钥匙')).toBeVisible()
  await expect(page.getByRole('dialog')).toBeHidden()
})

test('vehicles that were unbound elsewhere leave the garage', async ({ page, sandbox, openPhone }) => {
  const [, second, third] = vehicles(sandbox.world).all
  await openPhone('pages/baseInfo/myGarage/myGarage')
  // The first vehicle has no such button. Each unbinding below removes one, so the counts run 2,
  // 1, 0.
  await expect(button(page, '切换')).toHaveCount(2)
  vehicles(sandbox.world).unbind(second!)
  await button(page, '切换').first().tap()
  await expect(page.getByText('车辆不存在或未绑定')).toBeVisible()
  await expect(button(page, '切换')).toHaveCount(1)

  await tap(page, /^轻羽 150/)
  await tap(page, '解除绑定')
  await topPage(page).getByRole('checkbox').check()
  // Unbound between filling in the form and sending it: an unbinding that finds nothing left to do
  // must still end as a success.
  vehicles(sandbox.world).unbind(third!)
  await tap(page, '继续解绑')
  await choose(page, '确定')
  await expect(page.getByText('解绑成功')).toBeVisible()
  await choose(page, '确定')
  await expectPage(page, 'pages/baseInfo/myGarage/myGarage')
  await expect(button(page, '切换')).toHaveCount(0)
})

test('an order that was paid and deleted elsewhere is neither paid nor kept', async ({
  page,
  sandbox,
  openPhone,
}) => {
  const { world } = sandbox
  const { bindUserId: userId, carVin } = vehicles(world).all[0]!
  // The test keeps this object and later marks it as paid and deleted in place, so the list has to
  // hold the object itself. Being put first, it is also the one that `first()` deletes below.
  const order = { id: '3', userId, product: products[1]!, carVin, time: world.now }
  serviceOrders(world).unshift(order)
  await openPhone('pages/baseInfo/smartService/userOrder')
  await tap(page, '去支付')
  Object.assign(order, { paidAt: world.now })
  await tap(page, '确认付款')
  await expect(page.getByText('该订单无需支付')).toBeVisible()
  await expect(page.getByRole('dialog')).toBeHidden()
  await expect(button(page, '再次购买')).toHaveCount(3)

  Object.assign(order, { isDeleted: true })
  await button(page, '删除').first().tap()
  await choose(page, '删除')
  await expect(button(page, '再次购买')).toHaveCount(2)
})

test('a rider who has entered a team elsewhere is led to it', async ({ page, sandbox, openPhone }) => {
  await openPhone('pages/teamRide/createOrJoinTeam')
  await tap(page, '创建队伍')
  await page.getByRole('textbox').fill('夜骑')
  // Set once the name is typed, so the page still offers to create a team that the sandbox will
  // refuse.
  sandbox.situation('leading a team')
  await choose(page, '创建')
  await expect(page.getByText('您已在队伍中')).toBeVisible()
  await expectPage(page, 'pages/teamRide/teamMap')
})

test('a team that is renamed keeps the password that was changed elsewhere', async ({
  page,
  sandbox,
  openPhone,
}) => {
  await openPhone('pages/teamRide/teamMap', { situations: ['leading a team'] })
  await tap(page, '设置')
  const name = page.getByRole('textbox', { name: '队伍名称' })
  await expect(name).toHaveValue('周末跑山')
  const team = teams(sandbox.world).all.find(({ teamName }) => teamName === '周末跑山')
  // The settings were loaded with the old password. A save that sent it back along with the new
  // name would undo this change.
  Object.assign(team!, { teamPwd: '975310' })
  await name.fill('夜骑')
  await tap(page, '确认')
  await expect(page.getByRole('heading', { name: '夜骑' })).toBeVisible()
  await expect(page.getByText('975310')).toBeVisible()
})
