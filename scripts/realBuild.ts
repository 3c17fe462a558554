// Builds for real back-ends, which fails if code for the stand-ins is left in it, and tries in a browser what only a
// native shell can do, and that no foreign site gets at the rider's login. The stand-ins play the back-end.
import { chromium, devices, expect as baseExpect } from '@playwright/test'
import { build } from 'vite'
import { expectRiderToStay } from '../journeys/foreignSite'
import { logIn } from '../journeys/logIn'
import { slideToUnlock } from '../journeys/steps'
import { startSandbox } from '../sandbox/server'
import { findBrowser } from './setup.mjs'

const outDir = (process.env.DIST = 'node_modules/.cache/real-build')
const sandbox = await startSandbox()
process.env.VITE_OPEN_API = sandbox.url
await build({ logLevel: 'error', build: { outDir } })
// They hold for what riders load, which is without the stand-ins' code.
await import('./budgets')

// Other checks run beside this one.
const expect = baseExpect.configure({ timeout: 15_000 })

const browser = await chromium.launch({ executablePath: findBrowser() })
const page = await browser.newPage({ ...devices['Pixel 7'], baseURL: sandbox.url, locale: 'zh-CN' })
sandbox.situation('vehicle parked')
await logIn(page)

// The key needs Bluetooth: no success, and no sign of a link.
await expect(page.getByText('已上锁')).toBeVisible()
await slideToUnlock(page)
await expect(page.getByText('此处无法使用蓝牙钥匙')).toBeVisible()
await expect(page.getByText('右滑开机')).toBeVisible()
await expect(page.getByRole('img', { name: /蓝牙/ })).toHaveCount(0)

// The card reader can be switched through the back-end: success only with a request.
await page.goto('/#/pages/baseInfo/nfc/list')
const command = page.waitForRequest(/saveSendTaskByTer/)
await page.getByRole('switch').tap()
await command
await expect(page.getByText('指令已下发')).toBeVisible()

await expectRiderToStay(page, sandbox)

await browser.close()
await sandbox.close()
