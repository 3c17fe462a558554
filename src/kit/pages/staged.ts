import { type Component, onMounted, type SetupContext } from 'vue'
import { ownSetup } from './current'
import type { Page } from './page'

/**
 * A page's setup and load run first, then its opener's next lines; only after these is it drawn.
 * A suspended setup does that: the page finds what its opener sent before it shows anything.
 */
export function staged(component: Component, page: Page, onDrawn: () => void): Component {
  const setup: unknown = Reflect.get(component, 'setup')

  return {
    ...component,
    async setup(props: object, context: SetupContext) {
      ownSetup(page)
      const expose = (members: Record<string, unknown> = {}) => page.expose(members)
      try {
        const bindings: unknown =
          typeof setup === 'function' && Reflect.apply(setup, undefined, [props, { ...context, expose }])
        onMounted(onDrawn)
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
