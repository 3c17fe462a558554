import { expect, it, vi } from 'vitest'
import { emojiPath, parseEmotion, previewEmoji } from './emoji'

/**
 * `vi.mock` is moved above the imports, so its function must be hoisted too. It is async because
 * `previewEmoji` calls `catch` on the result.
 */
const previewImage = vi.hoisted(() => vi.fn(async () => {}))
vi.mock('@/community/core/appBridge', () => ({ previewImage }))

const still = (name: string) => `${location.origin}/${emojiPath}${name}.png`
const moving = (name: string) => `${location.origin}/public/static/emoji/emoji/${name}.png`

it('turns known codes into pictures and leaves all else as it is', () => {
  const kiss = `<img alt="Kiss" style="width:22px;height:22px;vertical-align:middle;" src="${still('Face Blowing a Kiss')}"/>`
  expect(parseEmotion('哈[Kiss]哈', 22)).toBe(`哈${kiss}哈`)
  // A code can't contain brackets, so the outer pair stays as text.
  expect(parseEmotion('[[Kiss]]', 22)).toBe(`[${kiss}]`)
  for (const text of ['[kiss]', '[微笑]', '[]', '[Kiss', '[Ki|ss]', '']) expect(parseEmotion(text)).toBe(text)
})

it('previews every picture of a comment with the tapped one first', async () => {
  await previewEmoji({ content: '[Kiss]走起 [nothing][Heart]' }, 1, still('Beating Heart'))
  expect(previewImage).toHaveBeenLastCalledWith({
    urls: [moving('Face Blowing a Kiss'), moving('Beating Heart')],
    current: 1,
  })
})

it('previews the pictures of rich text, and nothing where there are none', async () => {
  const nodes = [{ text: '走起' }, { attr: { src: still('Crab') } }, { attr: {} }]
  await previewEmoji({ nodes }, 2, 'elsewhere.png')
  // The tapped address isn't among the pictures, so `indexOf` gives -1, which is raised to 0.
  expect(previewImage).toHaveBeenLastCalledWith({ urls: [moving('Crab')], current: 0 })
  // Forgets the call above, which would otherwise fail the last check.
  previewImage.mockClear()
  await previewEmoji({ content: '没有表情' }, 1, '')
  expect(previewImage).not.toHaveBeenCalled()
})
