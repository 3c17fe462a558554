import { type Component, getCurrentInstance, onMounted, type SetupContext } from 'vue'
import { ownSetup } from './current'
import type { Page } from './page'

/**
 * Delays a page's first render until its setup, its `onLoad` and the code after the opener's `await` have run.
 * So the page has its opener's messages before it shows anything. An async setup under Suspense does the waiting.
 */
export function staged(component: Component, page: Page, onDrawn: () => void): Component {
  const setup: unknown = Reflect.get(component, 'setup')

  return {
    ...component,
    async setup(props: object, context: SetupContext) {
      ownSetup(page)
      const instance = getCurrentInstance()
      const expose = (members: Record<string, unknown> = {}) => page.expose(members)
      try {
        const bindings: unknown =
          typeof setup === 'function'
            ? Reflect.apply(setup, undefined, [props, { ...context, expose }])
            : undefined
        // An async setup is no longer the current one.
        onMounted(onDrawn, instance)
        page.load()
        await new Promise((resolve) => setTimeout(resolve))
        return await bindings
      } catch (reason) {
        page.fail()
        throw reason
      }
    },
  }
}
