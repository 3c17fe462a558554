import type { Ref } from 'vue'

/** Returns an action that replaces the value. */
export function setter<T>(state: Ref<T>): (value: T) => void {
  return (value) => void (state.value = value)
}

/** Returns an action that adds an entry, or removes it if it is in the list. An array replaces the whole list. */
export function toggler<T>(list: Ref<T[]>, keyOf: (entry: T) => string = String): (choice: T | T[]) => void {
  return (choice) => {
    if (Array.isArray(choice)) return void (list.value = choice)
    const others = list.value.filter((entry) => keyOf(entry) !== keyOf(choice))
    list.value = others.length < list.value.length ? others : [...list.value, choice]
  }
}
