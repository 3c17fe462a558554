import type { Page } from '@playwright/test'

/** Opens the login page and fills in everything except the consent. */
export async function fillLogin(page: Page, account = '13800000001', password = 'ride2025'): Promise<void> {
  await page.goto('/#/pages/login/enterLogin')
  const byPassword = page.getByRole('button', { name: '密码登录' })
  // The first load is slow on a busy machine.
  await byPassword.or(page.getByPlaceholder('请输入密码')).first().waitFor({ timeout: 30_000 })
  if (await byPassword.isVisible()) await byPassword.click()
  await page.getByPlaceholder('手机号或邮箱').fill(account)
  await page.getByPlaceholder('请输入密码').fill(password)
}

/** Logs a rider in by password, as a person does, and waits for the vehicle tab. */
export async function logIn(page: Page, account?: string, password?: string): Promise<void> {
  await fillLogin(page, account, password)
  await submitLogin(page)
}

export async function submitLogin(page: Page): Promise<void> {
  await page.getByRole('checkbox').check()
  await page.getByRole('button', { name: '登 录' }).click()
  await page.waitForURL(/userCar$/)
}
