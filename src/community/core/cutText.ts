const segmenter = new Intl.Segmenter()

/** The start of a text, at most so many characters as the back-end counts them; never half an emoji. */
export function cutText(text: string, length: number): string {
  if (text.length <= length) return text
  let end = 0
  for (const { index, segment } of segmenter.segment(text)) {
    if (index + segment.length > length) break
    end = index + segment.length
  }
  return text.slice(0, end)
}
