/*
 * Checks the place search against a mocked `request`, so the tests decide what each lookup answers
 * and when. One test follows the list through a late answer, an empty answer and an emptied text;
 * the other follows the flag for an empty result.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { type ApiEnvelope, request } from '@/phone/core/http'
import { usePlaceSearch } from './usePlaceSearch'

vi.mock('@/phone/core/http', () => ({ request: vi.fn() }))

const tip = (name: string, location: unknown = '120,30') => ({ id: name, name, location })
const reply = (...tips: object[]): ApiEnvelope => ({ code: 0, message: '', data: undefined, tips })

beforeEach(() => vi.mocked(request).mockReset())

it('lists the places of the latest text that has any', async () => {
  const { resultList, inputChange } = usePlaceSearch()
  const names = () => resultList.value.map(({ name }) => name)
  let answerLate = (_: ApiEnvelope) => {}
  // The first lookup stays open until `answerLate` is called, after the second has been answered.
  // Its `长青路` must then not replace the newer list.
  vi.mocked(request).mockReturnValueOnce(new Promise((resolve) => (answerLate = resolve)))
  // The tip whose location is an empty array has no position, so only `长河路` is expected.
  vi.mocked(request).mockResolvedValueOnce(reply(tip('长河路'), tip('长河', [])))
  const first = inputChange('长')
  await inputChange('长河')
  answerLate(reply(tip('长青路')))
  await first
  expect(names()).toEqual(['长河路'])

  vi.mocked(request).mockResolvedValueOnce(reply())
  await inputChange('长河x')
  expect(names()).toEqual(['长河路'])
  await inputChange('')
  expect(names()).toEqual([])
  // Four texts make three requests, because the empty one returns before `searchPlaces`.
  expect(request).toHaveBeenCalledTimes(3)
})

it('says that nothing was found until another text has an answer', async () => {
  const { isNothingFound, inputChange } = usePlaceSearch()
  vi.mocked(request).mockResolvedValue(reply())
  const first = inputChange('x')
  expect(isNothingFound.value).toBe(false)
  await first
  const second = inputChange('xy')
  // The second lookup is still open here, so the flag comes from the first answer.
  expect(isNothingFound.value).toBe(true)
  await second
  await inputChange('')
  expect(isNothingFound.value).toBe(false)
})
