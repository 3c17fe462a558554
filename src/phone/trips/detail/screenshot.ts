/*
 * Paints a map's container into a new canvas with three pixels for each CSS pixel: first the
 * background, then the canvases inside it, then the markers. The marker pictures are awaited
 * before anything is measured; from there on all runs in one go, so the map can't move between two
 * boxes.
 */
import { drawElement } from '@/kit/media/drawElement'
import type { ProviderMap } from '@/phone/map'

const PIXEL_RATIO = 3

/**
 * Draws a map as it stands: the canvases that the provider paints on, and our markers above them. Those of a later
 * selector cover the others.
 */
export async function screenshot(map: ProviderMap, markerSelectors: string[]): Promise<HTMLCanvasElement> {
  const container = map.getContainer()
  const markers = markerSelectors.flatMap((selector) => [
    ...container.querySelectorAll<HTMLElement>(selector),
  ])
  const markerPictures = await Promise.all(markers.map((marker) => drawElement(marker)))

  const { left, top, width, height } = container.getBoundingClientRect()
  const canvas = document.createElement('canvas')
  canvas.width = width * PIXEL_RATIO
  canvas.height = height * PIXEL_RATIO
  const context = canvas.getContext('2d')
  if (!context) throw new Error('No memory for a picture of this size')
  // Lets the code below draw in viewport coordinates: with the container at left 10, a marker at
  // left 60 lands on pixel 60 * 3 - 10 * 3 = 150.
  context.setTransform(PIXEL_RATIO, 0, 0, PIXEL_RATIO, -left * PIXEL_RATIO, -top * PIXEL_RATIO)
  context.fillStyle = getComputedStyle(container).backgroundColor
  context.fillRect(left, top, width, height)

  const draw = (element: Element, picture?: HTMLCanvasElement): void => {
    const box = element.getBoundingClientRect()
    // `drawImage` throws for a canvas without width or height.
    if (picture?.width && picture.height) context.drawImage(picture, box.left, box.top, box.width, box.height)
  }
  container.querySelectorAll('canvas').forEach((layer) => draw(layer, layer))
  markers.forEach((marker, index) => draw(marker, markerPictures[index]))
  return canvas
}
