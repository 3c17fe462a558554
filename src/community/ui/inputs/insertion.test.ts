/*
 * Checks that `useInsertion` uses the place left only while the text is unchanged.
 */
import { expect, it } from 'vitest'
import { ref } from 'vue'
import { useInsertion } from './insertion'

it('inserts where the writer was, but continues another text at its end', () => {
  const text = ref('雨天慢行')
  const { leave, insert } = useInsertion(text)
  insert('1')
  expect(text.value).toBe('雨天慢行1')
  leave(2)
  insert('2')
  // The place moves behind each insertion, from 2 to 3, so '3' follows '2'.
  insert('3')
  expect(text.value).toBe('雨天23慢行1')
  text.value = '一路平安'
  insert('4')
  expect(text.value).toBe('一路平安4')
})
