import uPlot from 'uplot'
import 'uplot/dist/uPlot.min.css'
import { clamp } from '@/kit/clamp'
import type { ChartSeries, Measure } from './track'

const HEIGHT_PX = 140
/** Beyond this, points lie closer than pixels: a curve or steps would cost time and show nothing. */
const MAX_SHAPED_POINTS = 1000

const LOOKS = {
  speed: { color: '#FF6F2E', shape: uPlot.paths.spline?.() },
  rev: { color: '#55D202', shape: uPlot.paths.stepped?.({ align: 1 }) },
}

/** Draws an area chart. `onCursor` gets the index of the touched value, or undefined. */
export function plot(
  element: HTMLElement,
  measure: Measure,
  { values, clockAt }: ChartSeries,
  onCursor: (index?: number) => void,
): uPlot {
  const { color, shape } = LOOKS[measure]
  const axis = {
    stroke: '#7E818B',
    font: `11px ${getComputedStyle(element).fontFamily}`,
    ticks: { show: false },
  }
  const last = values.length - 1

  function fill({ ctx }: uPlot): CanvasGradient {
    const gradient = ctx.createLinearGradient(0, 0, 0, ctx.canvas.height * 0.85)
    gradient.addColorStop(0, `${color}59`)
    gradient.addColorStop(1, `${color}00`)
    return gradient
  }

  const isShaped = values.length <= MAX_SHAPED_POINTS
  const options: uPlot.Options = {
    width: element.clientWidth,
    height: HEIGHT_PX,
    padding: [10, 16, 0, 0],
    legend: { show: false },
    cursor: { y: false, drag: { x: false, y: false }, points: { size: 9, width: 2, fill: '#fff' } },
    scales: { x: { time: false }, y: { range: (_, __, max) => [0, (max || 1) * 1.1] } },
    axes: [
      {
        ...axis,
        size: 26,
        grid: { show: false },
        // A short trip has fewer values than labels, which would be painted over each other.
        splits: () => [...new Set([0, 1, 2, 3, 4, 5].map((step) => Math.round((last * step) / 5)))],
        values: (_, splits) => splits.map(clockAt),
      },
      {
        ...axis,
        size: 30,
        space: 32,
        grid: { stroke: '#7E818B33', width: 1, dash: [4, 4] },
        values: (_, splits) => splits.map((value) => (value < 1000 ? value : `${value / 1000}k`)),
      },
    ],
    series: [
      {},
      {
        stroke: color,
        fill,
        width: isShaped ? 2 : 1,
        // A single value makes no line.
        points: { show: last === 0 },
        ...(isShaped && { paths: shape }),
      },
    ],
    hooks: { setCursor: [({ cursor }) => onCursor(cursor.idx ?? undefined)] },
  }
  const chart = new uPlot(options, [values.map((_, index) => index), values], element)

  // The library follows only a mouse.
  const follow = ({ clientX }: PointerEvent): void => {
    const { left, width } = chart.over.getBoundingClientRect()
    chart.setCursor({ left: clamp(clientX - left, 0, width), top: 0 })
  }
  chart.over.addEventListener('pointerdown', follow)
  chart.over.addEventListener('pointermove', follow)
  return chart
}
