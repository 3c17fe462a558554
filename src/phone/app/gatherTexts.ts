import { ref } from 'vue'
import { addTexts, t, type Texts } from '@/kit/text'

/** What the first screen says. */
const firstTexts = import.meta.glob<Texts>('../{app,core,key,store,ui,vehicle}/texts.ts', {
  eager: true,
  import: 'default',
})
const areAllHere = ref(false)

export function gatherTexts(): void {
  Object.values(firstTexts).forEach(addTexts)
}

/** All other words lie in one file, which comes beside the code of the first other page. */
export async function loadMoreTexts(): Promise<void> {
  await import('./moreTexts')
  areAllHere.value = true
}

/** A title whose words are still on their way shows nothing, and not its key. */
export function titleText(title: string): string {
  const text = t(title)
  return text === title && !areAllHere.value ? '' : text
}
