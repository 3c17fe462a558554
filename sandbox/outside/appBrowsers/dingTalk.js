/* A small DingTalk: its title bar's button floats over the page. */
{
  // Kept between calls, so that setRight can replace the button it made before.
  let button

  window.dd = {
    env: { platform: 'android' },
    // Runs after the current script has finished, never during the call itself.
    ready: (run) => setTimeout(run),
    biz: {
      navigation: {
        setRight({ show, text, onSuccess }) {
          // Removed first in any case, so repeated calls leave one button at most and a false show
          // leaves none.
          button?.remove()
          if (!show) return
          button = document.createElement('button')
          button.textContent = text
          button.style.cssText =
            'position:fixed;top:0;right:0;z-index:2000000;height:44px;padding:0 16px;color:#1677ff;background:#fff'
          button.onclick = () => onSuccess?.({})
          document.body.append(button)
        },
      },
      util: {
        share({ title, url, onSuccess }) {
          alert(`分享到钉钉：${title}\n${url}`)
          onSuccess?.({})
        },
      },
    },
    runtime: {
      permission: {
        requestAuthCode({ corpId, onSuccess, onFail }) {
          if (!corpId) return onFail?.({ errorMessage: 'corpId is missing' })
          const frame = document.createElement('iframe')
          frame.title = '钉钉'
          frame.src = '/providers/login?provider=dingding'
          frame.style.cssText = 'position:fixed;inset:0;z-index:2000001;width:100%;height:100%;border:0'
          // Other windows may post messages too, so only those from this frame count. The function
          // has a name so that it can remove itself after the first answer.
          addEventListener('message', function answer({ source, data }) {
            if (source !== frame.contentWindow) return
            removeEventListener('message', answer)
            frame.remove()
            if (data.code) onSuccess?.({ code: data.code })
            else onFail?.({ errorMessage: 'refused' })
          })
          // Added last, when the listener is already waiting for the answer.
          document.body.append(frame)
        },
      },
    },
  }
}
