import { beforeEach, expect, it, vi } from 'vitest'
import { effectScope, ref } from 'vue'
import { webStorage } from '@/kit/storage'
import { useUnsentText } from './unsentText'

const uid = ref('')
vi.mock('../viewer', () => ({ viewerId: () => uid.value }))

beforeEach(() => {
  webStorage.clear()
  uid.value = '7'
})

it('gives a text back to its writer only, with what was typed after the session ended', () => {
  const text = useUnsentText('comment:1')
  uid.value = ''
  text.value = '下次一起'
  expect(useUnsentText('comment:1').value).toBe('')

  uid.value = '8'
  expect([text.value, useUnsentText('comment:1').value]).toEqual(['', ''])

  uid.value = '7'
  expect([useUnsentText('comment:1').value, useUnsentText('comment:2').value]).toEqual(['下次一起', ''])
})

it('forgets a text that was sent after its page closed', () => {
  const page = effectScope()
  const text = page.run(() => useUnsentText('comment:1'))!
  text.value = '下次一起'
  page.stop()
  text.value = ''
  expect(useUnsentText('comment:1').value).toBe('')
})
