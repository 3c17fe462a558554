/*
 * Plays a rider's dealings with the garage in a browser, against a sandbox back-end whose state
 * the tests also read and change directly. Expected vehicles come from the sandbox's world, and
 * what the page shows is compared with them. Faults are lined up with sandbox.next before the tap
 * that sends the request, since they strike the next request to that path. The scan by camera
 * works by replacing the page's camera with a canvas that shows a drawn bar code.
 */
import { readFile } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import { prepareZXingModule, writeBarcode } from 'zxing-wasm/writer'
import { riders } from '../sandbox/world/riders'
import { vehicles } from '../sandbox/world/vehicles'
import { expect, test } from './fixtures'
import { topPage } from './openPage'
import { snap } from './sheets/snap'
import { expectText, hold, tap } from './steps'

/** Gives the page a camera that looks at a label with this bar code. */
async function holdLabelToCamera(page: Page, text: string): Promise<void> {
  const encoder = await readFile(new URL(import.meta.resolve('zxing-wasm/writer/zxing_writer.wasm')))
  // The copy gets a buffer of exactly the file's length, while a Node buffer may be a view into a
  // larger pool with other bytes around it.
  prepareZXingModule({ overrides: { wasmBinary: new Uint8Array(encoder).buffer } })
  const { svg } = await writeBarcode(text, { format: 'Code39', scale: 3 })
  await page.evaluate(async (svg) => {
    const label = Object.assign(new Image(), { src: `data:image/svg+xml,${encodeURIComponent(svg)}` })
    await label.decode()
    const canvas = Object.assign(document.createElement('canvas'), {
      width: label.width,
      height: label.height,
    })
    // A canvas stream gives a new frame when the canvas is painted, so a label drawn once could
    // leave a scanner that starts later without a picture.
    setInterval(() => canvas.getContext('2d')?.drawImage(label, 0, 0), 100)
    navigator.mediaDevices.getUserMedia = async () => canvas.captureStream()
  }, svg)
}

/** The vehicle's name on the home screen's widget, or the widget's state without one. */
const onWidget = (page: Page) =>
  page.evaluate(() => {
    const { snapshot } = JSON.parse(localStorage.getItem('preferences:lfmc_car_widget') ?? '{}')
    // The snapshot is JSON within JSON. If nothing is stored yet, both defaults lead to undefined
    // instead of an exception, and a poll can go on.
    const { nickname, state } = JSON.parse(snapshot ?? '{}')
    return nickname || state
  })

test('a rider binds a vehicle by its bar code, renames it, and unbinds it', async ({
  page,
  sandbox,
  openPhone,
}) => {
  const top = topPage(page)
  // Hides the imported tap. Pages lower in the stack may have a button of the same name, hence the
  // last match.
  const tap = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).last().click()
  const { carVin = '' } = vehicles(sandbox.world).bindable ?? {}
  await openPhone('pages/baseInfo/myGarage/myGarage')

  await tap('绑定车辆')
  await holdLabelToCamera(page, carVin)
  await tap('扫描车架号')
  await expect(top.getByRole('textbox')).toHaveValue(carVin)
  // A phone's keyboard types small letters, and a copied VIN may have blanks in it.
  await top.getByRole('textbox').fill('')
  // Puts blanks around the first eight characters: ABCDEFGH123 is typed as " abcdefgh 123".
  await page.keyboard.insertText(carVin.toLowerCase().replace(/^(.{8})/, ' $1 '))
  await tap('下一步')
  await tap('确认绑定并激活车联网服务')
  await tap('确定')
  await expect(top.getByText('岚峰 追风 300')).toBeVisible()
  await tap('切换')
  await expect(page.getByText('切换成功')).toBeVisible()
  await tap('返回')

  await top.getByRole('button', { name: '爱车详情' }).click()
  await tap(/^爱车名称/)
  await top.getByRole('textbox').fill('小橙')
  sandbox.next({ path: '/openApi/cars/updateNormalInfo', fault: 'refused' })
  await tap('确认修改')
  await expect(page.getByText('系统繁忙')).toBeVisible()
  await tap(/^爱车名称/)
  await expect(top.getByRole('textbox')).toHaveValue('小橙')
  // This is the back-end's own record, so the number plate can change behind the page's back.
  const bound = vehicles(sandbox.world).find(carVin)
  // On another phone.
  Object.assign(bound ?? {}, { carNo: '浙A·12345' })
  await tap('确认修改')
  await expect(page.getByText('保存成功')).toBeVisible()
  // A save that sent the page's old plate along with the new name would have overwritten this.
  expect(bound?.carNo).toBe('浙A·12345')
  await expect.poll(() => onWidget(page)).toBe('小橙')
  await tap('返回')
  await expect(top.getByText('小橙')).toBeVisible()

  await tap('车库')
  await tap(/^小橙/)
  await tap('解除绑定')
  await top.getByRole('checkbox').check()
  await tap('继续解绑')
  await snap(page, 'unbind?')
  // One refusal is for the confirmation and one for the retry. Both together may leave just one
  // dialog, and the third attempt gets through.
  sandbox.next({ path: '/openApi/user/unbind/car', fault: 'refused', times: 2 })
  await tap('确定')
  await tap('重试')
  await expect(page.getByRole('dialog')).toHaveCount(1)
  await tap('取消')
  await tap('继续解绑')
  await tap('确定')
  await expect(page.getByText('解绑成功')).toBeVisible()
  await tap('确定')
  await expect(page.getByText('切换成功')).toBeVisible()
  await expect.poll(() => onWidget(page)).toBe('追风 500')
  await tap('返回')
  await expect(top.getByText('追风 500')).toBeVisible()
})

test('whoever looks up a stranger’s vehicle sees neither its number plate nor its name', async ({
  page,
  sandbox,
  openPhone,
}) => {
  const { world } = sandbox
  const { carVin, carNo, nickName } = vehicles(world).of(riders(world).all[1]!)[0]!
  await openPhone('pages/baseInfo/bindingVehicles/bindingVehicles')
  await topPage(page).getByRole('textbox').fill(carVin)
  await tap(page, '下一步')
  await expectText(page, carVin)
  // These checks pass at once on a page that is still empty, so the looked-up number has to show
  // first.
  for (const text of [carNo, nickName]) await expect(topPage(page).getByText(text)).toBeHidden()
})

test('a garage that the rider has returned to shows what is bound or unbound only then', async ({
  page,
  sandbox,
  openPhone,
}) => {
  const top = topPage(page)
  const tap = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).last().click()
  const { carVin = '' } = vehicles(sandbox.world).bindable ?? {}

  /** Confirms a change, and returns to the garage before the back-end gets it. */
  async function leaveWhile(path: string, button: string): Promise<void> {
    const release = await hold(page, path)
    await tap(button)
    await page.goBack()
    const listed = page.waitForResponse(/getCarsByAppUser/)
    await page.goBack()
    // The held change is let go after the list has answered, so the garage first gets a list
    // without it.
    await listed
    release()
  }

  await openPhone('pages/baseInfo/myGarage/myGarage')
  await tap('绑定车辆')
  await top.getByRole('textbox').fill(carVin)
  await tap('下一步')
  await leaveWhile('bindCarByVin', '确认绑定并激活车联网服务')
  await tap('确定')
  await tap(/^追风 300/)

  await tap('解除绑定')
  await top.getByRole('checkbox').check()
  await tap('继续解绑')
  await leaveWhile('unbind/car', '确定')
  await tap('确定')
  await expect(top.getByText('岚峰 追风 300')).toBeHidden()
})

test('one retry brings the pictures of all models', async ({ page, sandbox, openPhone }) => {
  // One refusal for each of two models. A retry that fetched one picture alone would leave the
  // button standing.
  for (let model = 0; model < 2; model++)
    sandbox.next({ path: '/openApi/carModel/detailImg', fault: 'refused' })
  await openPhone('pages/baseInfo/allModels/allModels')
  const retry = page.getByRole('button', { name: '重试' })
  await retry.click()
  await expect(page.getByText('烈焰红')).toBeVisible()
  await expect(retry).toBeHidden()
})
