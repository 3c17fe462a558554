/*
 * Types HTML into the gallery's field and inspects what the app shows of it in .html. The first
 * test compares the markup that is left, the next two measure the layout, and the last one plays a
 * sound and covers its page.
 */
import { expect, test } from './fixtures'

const PICTURE = 'data:image/gif;base64,R0lGODlhAQABAAAAACwAAAAAAQABAAA='

/** HTML before and after sanitising. */
const texts = [
  [
    `<img src="${PICTURE}" onload="steal()" class="van-toast" id="app">`,
    `<img src="${PICTURE}" alt="" loading="lazy">`,
  ],
  ['<a href="java&#9;script:steal()">x</a>', '<a>x</a>'],
  ['<a href="/pages/user/index?id=1">x</a>', '<a href="/pages/user/index?id=1">x</a>'],
  ['<p style="position:fixed;color:red;background:url(//a.b)">x</p>', '<p style="color:red">x</p>'],
  ['a<script>steal()</script><iframe src="//a.b"></iframe><form><input></form>b', 'ab'],
  ['<svg><a href="javascript:steal()"><circle r="9"/></a></svg>c', 'c'],
  // A style that a page puts in front of the tag's own adds to it, but never blows up emoji.
  [
    `<img style="width:100%!important" src="${PICTURE}" style="border:0;height:9px">`,
    `<img style="width:100%!important;border:0" src="${PICTURE}" alt="" loading="lazy">`,
  ],
  [
    `<img style="width:100%!important" src="${PICTURE}" style="width:24px;height:24px">`,
    `<img style="width:24px;height:24px" src="${PICTURE}" alt="" loading="lazy">`,
  ],
  ['<b>'.repeat(60_000) + 'end', /end/],
] as const

test('HTML from anywhere is shown without its dangers', async ({ page }) => {
  await page.goto('/#/gallery/index')
  const source = page.getByLabel('HTML')
  const shown = page.locator('.html')

  for (const [text, left] of texts) {
    await source.fill(text)
    // Polled, because the result is drawn after the fill. The deeply nested text has a pattern
    // instead of markup: it is enough that its end is still shown.
    if (typeof left === 'string') await expect.poll(() => shown.innerHTML()).toBe(left)
    else await expect(shown).toHaveText(left)
  }
})

test('a text that was laid out for a desktop fits the phone', async ({ page }) => {
  await page.goto('/#/gallery/index')
  const source = page.getByLabel('HTML')
  const sentence = '卸下后轮之前，先松开链条。'
  await source.fill(
    `<p style="width: 900px">${sentence}</p><p style="white-space: nowrap">${sentence.repeat(4)}</p>`,
  )
  const shown = page.locator('.html')
  // evaluate below measures once and doesn't retry, so the text has to be there first.
  await expect(shown).toHaveText(/链条/)
  // 0 means that nothing sticks out sideways, neither the 900px paragraph nor the 52 characters
  // that ask not to be wrapped.
  expect(await shown.evaluate((text) => text.scrollWidth - text.clientWidth)).toBe(0)
})

test('a long address leaves the other columns of its table readable', async ({ page }) => {
  await page.goto('/#/gallery/index')
  // 83 characters without a space, which could take nearly the whole width of the table.
  const address = `https://example.com/${'privacy'.repeat(9)}`
  await page.getByLabel('HTML').fill(`<table><tr><td>地图</td><td>${address}</td></tr></table>`)
  const cell = page.getByRole('cell', { name: '地图' })
  await expect(cell).toBeVisible()
  // Two characters side by side are wider than high. In a squeezed column they would stand on top
  // of each other.
  expect(await cell.evaluate(({ clientWidth, clientHeight }) => clientWidth > clientHeight)).toBe(true)
})

test('a recording in a text stops when its page is covered', async ({ page, phone }) => {
  await page.goto('/#/gallery/index')
  await page.getByLabel('HTML').fill('<audio src="/sandbox/sounds/idle.wav"></audio>')
  const sound = page.locator('.html audio')
  await sound.evaluate((player: HTMLAudioElement) => {
    // A recording that runs out counts as paused too, so it loops to leave the covering page as
    // the cause.
    player.loop = true
    return player.play()
  })
  await phone(({ pages }) => pages.show('gallery/index'))
  await expect(sound).toHaveJSProperty('paused', true)
})
