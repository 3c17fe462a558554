import { ref } from 'vue'
import { onAppShow } from './system'

const returns = ref(0)
onAppShow(() => returns.value++)

/**
 * `Date.now()` for what is shown, such as "today" or "enrolment is open": it is drawn anew when the app returns from the
 * background, where a page may have spent days.
 */
export function presentTime(): number {
  void returns.value
  return Date.now()
}
