/*
 * Runs picturesOf against a fake WeChat that drops a request as soon as a newer one arrives, so
 * the test finishes only if the pictures are read one after the other.
 */
import { expect, it, vi } from 'vitest'
import { simulation } from '@/kit/devices/simulation'
import type { Weixin } from '../browsers/weixin'
import { picturesOf } from './pickedPictures'

it('gets every picture from a WeChat that answers only the last of several requests', async () => {
  // Elsewhere the local id itself becomes the filePath, and getLocalImgData isn't called.
  simulation.os = 'ios'
  let newest = ''
  const getLocalImgData = vi.fn<Weixin['getLocalImgData']>(({ localId, success }) => {
    newest = localId
    // If the three were requested at once, newest would be 'c' when the timers run, and 'a' and
    // 'b' would stay unanswered.
    setTimeout(() => newest === localId && success?.({ localData: `data of ${localId}` }))
  })
  const pictures = await picturesOf(['a', 'b', 'c'], { getLocalImgData } as Partial<Weixin> as Weixin)
  expect(pictures.map(({ filePath }) => filePath)).toEqual(['data of a', 'data of b', 'data of c'])
})
