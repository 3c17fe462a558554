import { ref, type Ref } from 'vue'

/** A value that one page leaves for another, and the function that replaces it. */
export function slot<T>(start: () => T): [value: Ref<T>, replace: (next: T) => void]
export function slot(start: () => unknown): [value: Ref, replace: (next: unknown) => void] {
  const value = ref(start())
  return [value, (next) => void (value.value = next)]
}

/** A list in which a choice is entered, or struck off when it is there already; a list takes its place. */
export function picked<T>(keyOf: (entry: T) => unknown): [list: Ref<T[]>, pick: (choice: T | T[]) => void] {
  const [list, replace] = slot<T[]>(() => [])
  function pick(choice: T | T[]): void {
    if (Array.isArray(choice)) return replace(choice)
    const others = list.value.filter((entry) => keyOf(entry) !== keyOf(choice))
    replace(others.length < list.value.length ? others : [...list.value, choice])
  }
  return [list, pick]
}
