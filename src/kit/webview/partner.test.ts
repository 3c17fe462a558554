/*
 * Builds the bridge over a real iframe, feeds it hand-made `message` events and checks which of
 * them reach the phone's side. The order counts: the first `call` must come before the `info`
 * request, because that request is what marks the document as connected.
 */
import { expect, it, vi } from 'vitest'
import { effectScope, shallowRef } from 'vue'
import { usePartner } from './partner'

const PARTNER = 'https://dev.example'

it('obeys only the partner, and only in its own frame', () => {
  const frame = document.body.appendChild(document.createElement('iframe'))
  const inside = frame.contentWindow
  // Nothing is really posted into the frame; the spy records what the bridge sends and to which
  // origin.
  const tell = vi.spyOn(frame.contentWindow!, 'postMessage').mockReturnValue()
  const phoneSide = { hasOpened: vi.fn(), info: vi.fn(), post: vi.fn(), goBack: vi.fn() }
  const scope = effectScope()
  const partner = scope.run(() => usePartner(shallowRef(frame), () => PARTNER, phoneSide))
  const say = (source: Window | null, origin: string, data: unknown) =>
    window.dispatchEvent(new MessageEvent('message', { source, origin, data }))

  expect(partner?.call('onAppBack', [])).toBe(false)
  // These three fail in turn by a wrong origin, a wrong window and data that holds no request.
  say(inside, 'https://outside.example', { ask: 'goBack' })
  say(window, PARTNER, { ask: 'goBack' })
  say(inside, PARTNER, null)
  expect(phoneSide.goBack).not.toHaveBeenCalled()

  say(inside, PARTNER, { ask: 'info' })
  say(inside, PARTNER, { ask: 'post', message: '{"action":"reloadPage"}' })
  expect(phoneSide.post).toHaveBeenCalledExactlyOnceWith('{"action":"reloadPage"}')
  expect(partner?.call('onAppBack', [])).toBe(true)
  expect(tell).toHaveBeenLastCalledWith({ hook: 'onAppBack', data: [] }, PARTNER)

  // Stopping the scope removes the listener, so even a request that was valid before is ignored.
  scope.stop()
  say(inside, PARTNER, { ask: 'goBack' })
  expect(phoneSide.goBack).not.toHaveBeenCalled()
})
