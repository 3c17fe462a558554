import type { Ref } from 'vue'

/**
 * Inserts emoji where the writer has left a field. That place means nothing in another text, such as a draft or a
 * suggested one, which is continued at its end.
 */
export function useInsertion(text: Ref<string>) {
  let left = { place: 0, text: '' }

  const leave = (place: number): void => void (left = { place, text: text.value })

  function insert(added: string): void {
    const place = left.text === text.value ? left.place : text.value.length
    const changed = text.value.slice(0, place) + added + text.value.slice(place)
    text.value = changed
    left = { place: place + added.length, text: changed }
  }

  return { leave, insert }
}
