/*
 * Mounts the picture component and checks when it loads, how it recovers from a broken picture and
 * how far a tap on it travels. A stub takes the place of the browser's observer and passes its
 * callback on as `comeIntoView`, so that the test decides when the picture is in view.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { bus } from '@/kit/bus'
import AgrImg from './AgrImg.vue'

let comeIntoView = (): void => {}

beforeEach(() => {
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      constructor(tell: (entries: { isIntersecting: boolean }[]) => void) {
        comeIntoView = () => tell([{ isIntersecting: true }])
      }
      observe() {}
      disconnect() {}
    },
  )
})

it('asks for a picture once its place comes into view', async () => {
  const view = mount(AgrImg, { props: { src: 'signIn.png', size: '20' } })
  await nextTick()
  expect(view.find('img').exists()).toBe(false)
  comeIntoView()
  const picture = await vi.waitFor(() => view.get('img'))
  // A bare file name stands for one of the site's icons.
  expect(picture.attributes('src')).toBe(`${location.origin}/public/frontend/icons/signIn.png`)
})

it('takes a broken picture away, tells it, and tries it again or the next one', async () => {
  // Without `lazy` the picture is there at once, and the observer plays no part.
  const view = mount(AgrImg, { props: { src: 'https://pictures.test/gone.jpg', lazy: false } })
  await view.get('img').trigger('error')
  expect(view.find('img').exists()).toBe(false)
  expect(view.emitted('error')).toHaveLength(1)
  bus.emit('reloadImg')
  await nextTick()
  // `get` throws if there is no picture, so this also proves that `reloadImg` brought it back. It
  // then breaks a second time, so that the next step starts from a picture that is gone.
  await view.get('img').trigger('error')
  await view.setProps({ src: 'https://pictures.test/here.jpg' })
  expect(view.find('img').exists()).toBe(true)
})

it('keeps a tap from the card around it when asked to', async () => {
  const openCard = vi.fn()
  const card = mount({
    components: { AgrImg },
    template: '<div @click="openCard"><AgrImg v-for="stop in [true, false]" :stop-bubbling="stop" /></div>',
    methods: { openCard },
  })
  const pictures = card.findAllComponents(AgrImg)
  for (const picture of pictures) await picture.trigger('click')
  // Both pictures report their tap, but only the one that doesn't stop the bubbling lets it
  // through to the card.
  expect(pictures.map((picture) => picture.emitted('click')?.length)).toEqual([1, 1])
  expect(openCard).toHaveBeenCalledOnce()
})
