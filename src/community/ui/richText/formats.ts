/** The sizes that the editor offers. */
export const FONTS = {
  big: { fontSize: '22px', fontWeight: '600' },
  small: { fontSize: '18px', fontWeight: '500' },
  normal: { fontSize: '14px', fontWeight: '500' },
}

/** The text colours that the editor offers, by name. The first leaves the text its own colour. */
export const COLOURS = {
  plain: '',
  grey: '#6a6d7d',
  red: '#c9252d',
  orange: '#e2550f',
  green: '#2b7d12',
  blue: '#2f66d0',
  purple: '#7a3fd1',
}

/** What a text's styles may set these properties to. */
const OFFERED = Object.entries({
  color: Object.values(COLOURS),
  'font-size': Object.values(FONTS).map(({ fontSize }) => fontSize),
  'line-height': [],
  'letter-spacing': [],
  // It was chosen for a text colour that may be gone.
  'background-color': [],
})

/** As the browser writes the value, such as a colour's parts for its code. */
function written(property: string, value: string): string {
  const { style } = document.createElement('i')
  style.setProperty(property, value)
  return style.getPropertyValue(property)
}

/** A text's colour as the editor offers it, if it does. */
export const offeredColour = (value: string): string =>
  Object.values(COLOURS).find((colour) => written('color', colour) === written('color', value)) ?? value

/** Leaves a post's text only the sizes and colours that the editor offers. */
export function keepFormats(text: ParentNode): void {
  for (const element of text.querySelectorAll<HTMLElement>('[style], [color], [size]')) {
    element.removeAttribute('color')
    element.removeAttribute('size')
    for (const [property, values] of OFFERED) {
      const value = element.style.getPropertyValue(property)
      if (value && !values.some((offered) => written(property, offered) === value))
        element.style.removeProperty(property)
    }
  }
}
