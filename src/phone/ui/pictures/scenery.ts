/*
 * Draws a mountain landscape as SVG text in the colours of a named scene and hands it to
 * `svgPicture`. The shapes are the same for all scenes; a palette sets the colours, and dawn and
 * night add stars. The stars are computed once, when the module loads.
 */
import { svgPicture } from '@/kit/media/svg'

/** The sky from top to horizon, the sun or moon, and the ridges from far to near. */
const PALETTES = {
  dawn: { sky: ['#2b2d6e', '#b4508a', '#ffb07a'], sun: '#fff1d6', ridges: ['#b25a86', '#6f3a78', '#2f2154'] },
  day: { sky: ['#0b47b8', '#2f86f0', '#c4e8ff'], sun: '#ffffff', ridges: ['#6aa6e6', '#2f69b8', '#133772'] },
  dusk: { sky: ['#3a1440', '#c2381f', '#ffc05c'], sun: '#fff4cf', ridges: ['#d0602e', '#8a2f2f', '#3a1528'] },
  night: {
    sky: ['#050920', '#101d55', '#3a4fa3'],
    sun: '#f3f0dc',
    ridges: ['#27377f', '#172258', '#090e2e'],
  },
  forest: {
    sky: ['#04303a', '#0e6f6a', '#c8eeb0'],
    sun: '#fbffe3',
    ridges: ['#4fa583', '#22705f', '#0b3838'],
  },
}

/**
 * Follows the keys of the palettes, so a new palette is a valid scene at once.
 */
export type Scene = keyof typeof PALETTES

/**
 * Open outlines from the left edge to the right, far to near. `scenery` closes them along the
 * bottom and pairs them with the palette's `ridges` by index, so both lists need the same length
 * and order.
 */
const RIDGES = [
  'M0 600 46 566 84 584 138 528 186 578 232 552 268 572 322 520 375 570',
  'M0 590 52 622 104 596 170 636 226 618 290 588 338 614 375 600',
  'M0 668Q70 632 150 654T375 640',
]

const stars = Array.from({ length: 46 }, (_, index) => {
  // Scattered by arithmetic instead of chance, so the sky is the same every time. Star 1 lands at
  // x = 37 + 91 = 128 and y = 173, with an opacity of 0.75 - 173 / 640, about 0.48. As y stays
  // below 430, the opacity stays above zero and the stars above the ridges.
  const [x, y] = [(index * index * 37 + index * 91) % 375, (index * 173) % 430]
  return `<circle cx="${x}" cy="${y}" r="${0.5 + (index % 3) * 0.3}" fill="#fff" opacity="${0.75 - y / 640}"/>`
}).join('')

/** A road into the mountains, 375 by 812. Its upper two thirds are sky, dark enough for white text. */
export function scenery(scene: Scene): string {
  const { sky, sun, ridges } = PALETTES[scene]
  // SVG paints in document order, so the ridges must follow the sun: the far one passes its centre
  // line at about y = 569 and hides its lower edge, which reaches 588. The road comes last to lie
  // on top.
  return svgPicture(`<svg xmlns="http://www.w3.org/2000/svg" width="750" height="1624" viewBox="0 0 375 812">
<linearGradient id="sky" x2="0" y2="1">
<stop stop-color="${sky[0]}"/><stop offset=".52" stop-color="${sky[1]}"/><stop offset=".74" stop-color="${sky[2]}"/>
</linearGradient>
<radialGradient id="glow">
<stop stop-color="${sun}" stop-opacity=".55"/><stop offset="1" stop-color="${sun}" stop-opacity="0"/>
</radialGradient>
<path d="M0 0h375v812H0z" fill="url(#sky)"/>${scene === 'night' || scene === 'dawn' ? stars : ''}
<circle cx="262" cy="556" r="120" fill="url(#glow)"/><circle cx="262" cy="556" r="32" fill="${sun}"/>
${RIDGES.map((ridge, index) => `<path d="${ridge}V812H0z" fill="${ridges[index]}"/>`).join('')}
<path d="M206 660c-44 14-30 30 4 46 30 16-30 50-170 106h250c30-60 10-92-46-112-38-14-54-26-30-39z" fill="#fff" opacity=".13"/>
<path d="M210 661c-34 13-17 28 17 42 44 19 12 57-60 109" fill="none" stroke="${sun}" stroke-width="1.6" stroke-dasharray="9 9" opacity=".7"/>
</svg>`)
}
