// Goods that the emoji set lacks, on a square of 100. The gradients come from the picture around them.

const PAINT = 'url(#paint)'
/**
 * `url(#…)` is resolved in the SVG that a shape is placed in. An id that is not defined there
 * leaves the area unpainted, so a shape cannot stand alone without the `defs` of its picture.
 */
const RUBBER = 'url(#rubber)'
const STEEL = 'url(#steel)'
const GLASS = 'url(#glass)'
/**
 * A plain colour, the same whatever paint the picture has.
 */
const ACCENT = '#ff6f2e'

/**
 * Black at a low opacity serves as shading, which lets the same shape work in every paint.
 */
const fill = (colour: string, path: string, opacity = 1) =>
  `<path fill="${colour}" opacity="${opacity}" d="${path}"/>`
/**
 * The gradients are measured by a path's bounding box and are not drawn if that has no width or no
 * height. This is why some straight strokes lean by a tenth, such as `M50 20l.1 73`: without the
 * .1 the stroke would vanish.
 */
const line = (colour: string, width: number, path: string, opacity = 1) =>
  `<path fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round" opacity="${opacity}" d="${path}"/>`
/**
 * `x` and `y` are the top left corner, and a radius of 0 gives square corners.
 */
const box = (colour: string, x: number, y: number, width: number, height: number, radius: number) =>
  `<rect fill="${colour}" x="${x}" y="${y}" width="${width}" height="${height}" rx="${radius}"/>`
const disc = (colour: string, x: number, y: number, radius: number) =>
  `<circle fill="${colour}" cx="${x}" cy="${y}" r="${radius}"/>`
/**
 * `x` is the middle of the text and `y` its baseline. The text goes in as it is, so it must not
 * contain markup characters.
 */
const print = (colour: string, size: number, x: number, y: number, text: string) =>
  `<text fill="${colour}" x="${x}" y="${y}" font-size="${size}" font-family="sans-serif" font-weight="700" text-anchor="middle">${text}</text>`
/**
 * A highlight of white at 35 percent. It has to follow the surface that it shines on, or it would
 * be painted over.
 */
const gloss = (path: string, width = 2.5) => line('#fff', width, path, 0.35)
/**
 * The matrix maps x to 100 - x, so a disc at 21 gets a twin at 79. Pass just the left half; text
 * would come out reversed.
 */
const mirrored = (half: string) => `${half}<g transform="matrix(-1 0 0 1 100 0)">${half}</g>`

/**
 * The trunk of jacket and raincoat. Both arguments are drawn for the left half: `sleeve` goes
 * under the front panel and `front` on top of it. The panel reaches to 50.3, so that it overlaps
 * its mirror image by 0.6 and no gap shows in the middle. The steel line comes last and
 * unmirrored, covering that seam. Whatever belongs behind, such as a collar or hood, has to be
 * drawn before the call.
 */
const coat = (sleeve: string, front: string) =>
  mirrored(
    fill(PAINT, 'M30 20Q17 22 14 36L5 80q6 5 13 3l12-38Z') +
      fill(RUBBER, 'M5.5 77 4 84q7 4 13 3l2-7Z') +
      sleeve +
      fill(PAINT, 'M50.3 16H40l-13 5q-2 20 2 36l-2 33q12 4 23.3 4Z') +
      line('#000', 0.6, 'M27 22q-2 20 2 35', 0.3) +
      front,
  ) + line(STEEL, 1.4, 'M50 20l.1 73')

/**
 * The keys are the names that pictures are requested by, and they win over emoji of the same name.
 * Each value lists its elements from back to front, so the order matters: `cover` draws the wheels
 * before the cloth, which leaves just their lower parts visible. `spray` stamps one can of width
 * 31 at x 16 and 53, leaving a gap of 6. `tyre` turns one groove in 18 steps of 20 degrees, a full
 * circle.
 */
export const SHAPES: Record<string, string> = {
  halfHelmet:
    line('#23252e', 3.5, 'M46 64q-4 20-14 24M66 68Q52 86 32 88') +
    box(STEEL, 27, 84, 11, 7, 2) +
    fill(PAINT, 'M13 46C15 22 34 10 55 10c24 0 39 19 38 42q0 12-5 22-20 5-34 0-8-4-9-16-2-10-12-11Z') +
    line(RUBBER, 3, 'M13 46l20 1q10 1 12 11 1 12 9 16 14 5 34 0') +
    line(ACCENT, 3, 'M38 17q34-4 51 28') +
    line('#fff', 1, 'M40 22q30-2 47 28', 0.8) +
    fill(GLASS, 'M14 37q22-5 44 5l-2 9Q44 66 9 66q-3-15 5-29Z', 0.88) +
    gloss('M17 43q-4 8-3 16') +
    gloss('M22 30q5-9 13-12', 3) +
    disc(RUBBER, 57, 46, 6) +
    disc(STEEL, 57, 46, 2.5),
  fullHelmet:
    fill(RUBBER, 'M72 14l22 8-5 12Z') +
    fill(PAINT, 'M13 40C18 19 36 9 55 9c24 0 39 19 38 42q0 13-7 25L24 92Q8 84 5 70Z') +
    line(RUBBER, 4, 'M24 91 86 75') +
    fill(ACCENT, 'M30 74q34-6 62-34l1 9Q68 74 27 81Z') +
    fill('#fff', 'M26 83q40-7 67-31v3Q68 79 25 85Z', 0.85) +
    fill(RUBBER, 'M13 35q26-4 50 6 5 5 0 11Q40 68 6 64q0-16 7-29Z') +
    fill(GLASS, 'M14 38q24-4 44 5l-1 10Q37 65 8 61q0-13 6-23Z') +
    gloss('M18 42q-4 7-4 14') +
    gloss('M24 27q8-11 22-13', 3) +
    disc(STEEL, 61, 46, 3) +
    line('#15161c', 1.8, 'M10 71l9 1M12 76l8 1'),
  jacket:
    fill(RUBBER, 'M39 9q11-3 22 0l2 10-13 6-13-6Z') +
    coat(
      fill(RUBBER, 'M30 20Q17 22 14 36l13 3Z') +
        line(ACCENT, 2.5, 'M14 43l11 3') +
        fill('#000', 'M11 53l12 3-4 13-10-3Z', 0.25),
      fill('#000', 'M33 44h13v26H34Z', 0.22) +
        line(ACCENT, 2.5, 'M30 35l16 4') +
        line(STEEL, 1, 'M33 76h11') +
        fill(RUBBER, 'M27 85q12 4 23 4v5q-11 0-23-4Z'),
    ),
  raincoat:
    fill(PAINT, 'M35 22Q32 3 50 3t15 19Z') +
    coat(
      line(STEEL, 3, 'M11 57l12 3'),
      line(STEEL, 3.5, 'M29 45l20 1') + line('#000', 0.8, 'M32 68h13v13H32Z', 0.25),
    ) +
    fill(RUBBER, 'M41 17q0-9 9-9t9 9l-9 9Z'),
  saddle:
    fill('#15161c', 'M6 58q22 14 44 12t44-20l-3 9Q72 78 48 78T9 66Z') +
    fill(PAINT, 'M4 52q2-9 12-7 20 8 32 3 8-3 13-13 4-6 14-7l16-1q6 2 5 12l-2 12Q72 72 50 72T5 60Z') +
    line('#000', 0.9, 'M22 48l-3 12M30 50l-2 13M38 51v14M46 50l2 15M54 46l5 17M70 31l5 23M79 29l4 21', 0.35) +
    line(ACCENT, 0.9, 'M7 56q22 11 43 11t43-20') +
    gloss('M65 35q7-4 22-4', 2),
  pannier:
    line(RUBBER, 3.5, 'M36 22v-7h28l.1 7') +
    box(PAINT, 8, 21, 84, 66, 6) +
    line('#000', 1.2, 'M8.5 38h83', 0.5) +
    line('#000', 1, 'M20 58h60M20 66h60M20 74h60', 0.16) +
    mirrored(
      fill(RUBBER, 'M7 33v-7q0-6 6-6h9v5ZM7 72v10q0 6 6 6h10v-5Z') +
        box(RUBBER, 23, 31, 10, 18, 2) +
        box(STEEL, 25.5, 34, 5, 9, 1),
    ) +
    box(ACCENT, 43, 44, 14, 5, 1) +
    gloss('M26 25h46', 1.5),
  crashBar: mirrored(
    line(PAINT, 5, 'M50 24 20 18Q8 17 9 30l5 26q2 8 9 13l17 13M11 38l30 8q5 2 4 8l-5 28') +
      gloss('M44 22 20 17Q9 16 8 28', 1) +
      box(STEEL, 34, 78, 12, 10, 3) +
      disc('#23252e', 40, 83, 2) +
      box(ACCENT, 5, 38, 12, 15, 4),
  ),
  windscreen:
    fill(GLASS, 'M30 8q20-6 40 0 6 3 8 14l8 40-18 28q-18-14-36 0L14 62l8-40q2-11 8-14Z', 0.6) +
    line('#23252e', 1, 'M32 90 14 62l8-40q2-11 8-14 20-6 40 0 6 3 8 14l8 40-18 28', 0.6) +
    fill('#fff', 'M34 11l12-2-18 62-7-10ZM50 9h4L35 76l-3-2Z', 0.35) +
    fill(RUBBER, 'M26 72q24-12 48 0l3 5-9 14q-18-13-36 0l-9-14Z') +
    mirrored(disc(STEEL, 32, 77, 2) + disc(STEEL, 28, 58, 2)),
  spray: [
    [16, ACCENT, 'CLEAN'],
    [53, '#2f66d0', 'LUBE'],
  ]
    .map(
      ([x, colour, name]) =>
        `<g transform="translate(${x})">${box('#f4f5f8', 11, 7, 9, 10, 2)}${line('#e5352b', 1, 'M20 11h12')}${box(STEEL, 2, 15, 27, 20, 10)}${box(RUBBER, 0, 24, 31, 66, 3)}${box(STEEL, 0, 88, 31, 4, 2)}${box(String(colour), 0, 42, 31, 30, 0)}${print('#fff', 5, 15.5, 54, 'CHAIN')}${print('#fff', 7, 15.5, 63, String(name))}${gloss('M4 28v56', 1.6)}</g>`,
    )
    .join(''),
  gauge:
    line(STEEL, 6, 'M52 22l10-11h12') +
    box('#c99a3c', 72, 6, 9, 10, 2) +
    box(RUBBER, 39, 52, 22, 42, 10) +
    line(ACCENT, 2, 'M45 73h10M45 79h10M45 85h10') +
    disc(PAINT, 50, 42, 24) +
    disc(RUBBER, 50, 42, 19.5) +
    box('#b9f0e4', 36, 31, 28, 18, 3) +
    print('#12343b', 11, 50, 44, '2.50') +
    disc(ACCENT, 50, 55, 3),
  flask:
    line(RUBBER, 3, 'M40 14q0-9 10-9t10 9') +
    box(RUBBER, 37, 12, 26, 12, 3) +
    box(STEEL, 36, 22, 28, 5, 1) +
    fill(PAINT, 'M37 26h26q6 4 6 13v49q0 6-6 6H37q-6 0-6-6V39q0-9 6-13Z') +
    fill(STEEL, 'M31 86h38q0 8-6 8H37q-6 0-6-8Z') +
    line('#fff', 1.5, 'M41 62l6-9 4 5 3-3 5 7', 0.9) +
    gloss('M35.5 40v40'),
  cover:
    mirrored(disc(RUBBER, 21, 70, 13) + disc(STEEL, 21, 70, 7)) +
    fill(PAINT, 'M3 70q0-20 12-31l9-19q4-5 9-1l8 14q10 1 17 8 12 0 26-8 7-1 9 7l4 30q-47 9-94 0Z') +
    fill(RUBBER, 'M4 60q46 9 92 0l1 11q-47 9-94 0Z') +
    line(ACCENT, 1.2, 'M4 60q46 9 92 0') +
    line('#000', 1, 'M29 22q1 20-5 38M41 34q4 14 2 28M84 35q-7 12-8 26', 0.16) +
    gloss('M25 25l-7 16', 2),
  phoneMount:
    line(STEEL, 9, 'M10 86l80 .1') +
    box(RUBBER, 41, 68, 18, 26, 5) +
    box(RUBBER, 31, 5, 38, 68, 6) +
    box('#e8f1e9', 33, 7, 34, 64, 4.5) +
    line('#fff', 3, 'M35 26h30M35 50h30M44 9v60M59 9v60') +
    line('#508bfe', 2.5, 'M44 62V50h15V26H48') +
    disc(ACCENT, 44, 62, 3) +
    mirrored(line(PAINT, 5, 'M30 19v-8q0-7 8-7M30 59v8q0 7 8 7')),
  oil:
    box(ACCENT, 29, 6, 17, 11, 2) +
    `<path fill="${PAINT}" fill-rule="evenodd" d="M30 16h15l4 5h12q17 4 17 24v43q0 6-6 6H28q-6 0-6-6V33q0-7 8-12ZM58 28q-3 1 0 5l10 11q3 1 3-3-1-12-13-13Z"/>` +
    box('#f7f8fa', 27, 50, 46, 37, 3) +
    box(ACCENT, 27, 72, 46, 10, 0) +
    print('#070c27', 16, 50, 68, '4T') +
    print('#fff', 5, 50, 79, 'SYNTHETIC') +
    gloss('M26 44V34q0-4 5-8', 2),
  tyre:
    `<circle fill="none" stroke="${RUBBER}" stroke-width="17" cx="50" cy="50" r="35"/>` +
    Array.from(
      { length: 18 },
      (_, step) =>
        `<g transform="rotate(${step * 20} 50 50)">${line('#0b0c10', 1.4, 'M50 7.500q4 2 6 7')}</g>`,
    ).join('') +
    line('#5b606e', 0.7, 'M50 17a33 33 0 1 0 .1 0') +
    line(ACCENT, 2, 'M29 29a30 30 0 0 1 30-8M71 71a30 30 0 0 1-30 8'),
}
