import { beforeEach, expect, it } from 'vitest'
import { Cancelled } from '@/kit/failure'
import { toTemporaryPath } from '@/kit/files'
import { chooseFile, chooseImages } from './pickers'
import { resetPhone, simulation } from './simulation'

const put = (name: string, type: string) => toTemporaryPath(new File(['bytes'], name, { type }))

beforeEach(() => {
  resetPhone()
  simulation.permissions.album = 'granted'
})

it('takes no more and nothing else than was asked for', async () => {
  const files = [
    await put('a.pdf', 'application/pdf'),
    await put('b.png', 'image/png'),
    await put('c.png', 'image/png'),
  ]
  simulation.picker = { answer: 'files', files }
  expect(await chooseImages({ count: 1, from: ['album'] })).toMatchObject([{ name: 'b.png', size: 5 }])
  expect(await chooseFile({ extensions: ['PDF'], count: 9 })).toMatchObject([{ name: 'a.pdf' }])
  await expect(chooseFile({ extensions: ['zip'] })).rejects.toMatchObject({ code: 3 })

  simulation.picker.answer = 'cancel'
  await expect(chooseImages({ from: ['album'] })).rejects.toBeInstanceOf(Cancelled)
})
