import { expect, it, vi } from 'vitest'
import { AsyncScheduler, distance, isNumber, isValidLngLat, pxToRpx, rpxToPx, toPx } from './util'

vi.mock('@/kit/system', () => ({
  rpx: (length: number) => (length * 375) / 750,
  systemInfo: () => ({ windowWidth: 375, windowHeight: 800 }),
}))

it.each([
  [20, 20],
  ['750rpx', 375],
  ['50%', 400],
  ['20vw', 75],
  ['10vh', 80],
  ['10px', null],
  [undefined, null],
])('takes %s for %s px', (length, px) => expect(toPx(length)).toBe(px))

it('refuses a length without digits', () => {
  expect(() => rpxToPx('rpx')).toThrow('v must be a number!')
  expect(pxToRpx('135px')).toBe(270)
})

it.each([
  [180, -90, true],
  ['121.47', '31.23', true],
  ['', '', true],
  [181, 0, false],
  [0, 90.1, false],
  [null, 30, false],
  ['east', 30, false],
])('tells whether %s, %s is a place', (longitude, latitude, isPlace) =>
  expect(isValidLngLat(longitude, latitude)).toBe(isPlace),
)

it('measures along the globe', () => {
  const [shanghai, hangzhou] = [
    [121.4737, 31.2304],
    [120.1551, 30.2741],
  ] as const
  expect(distance(shanghai, hangzhou)).toBeCloseTo(164.5, 0)
  expect(distance([0, 0], [180, 0], { units: 'meters' })).toBeCloseTo(Math.PI * 6_371_008.8, 3)
})

it.each([
  [' 12.5 ', true],
  ['1e3', true],
  [0, true],
  ['', false],
  ['12a', false],
  [NaN, false],
  [Infinity, false],
  [null, false],
])('tells whether %j is a number', (value, expected) => expect(isNumber(value)).toBe(expected))

it('runs two tasks at once, in order, past failures', async () => {
  const scheduler = new AsyncScheduler()
  const started: string[] = []
  const ends = new Map<string, { resolve: (value: string) => void; reject: (reason: Error) => void }>()
  const add = (name: string) =>
    scheduler.add(() => {
      started.push(name)
      return new Promise<string>((resolve, reject) => ends.set(name, { resolve, reject }))
    })
  const [first, second, third, dropped] = ['first', 'second', 'third', 'dropped'].map(add)
  expect(started).toEqual(['first', 'second'])

  ends.get('second')?.reject(new Error('no road'))
  await expect(second).rejects.toThrow('no road')
  expect(started).toEqual(['first', 'second', 'third'])

  scheduler.clear()
  await expect(dropped).rejects.toMatchObject({ name: 'Cancelled' })
  ends.get('third')?.resolve('here')
  ends.get('first')?.resolve('there')
  expect(await Promise.all([first, third])).toEqual(['there', 'here'])

  const broken = scheduler.add(() => {
    throw new Error('at once')
  })
  await expect(broken).rejects.toThrow('at once')
  expect(await scheduler.add(() => 'next')).toBe('next')
})
