/* A small DingTalk: its title bar's button floats over the page. */
{
  let button

  window.dd = {
    env: { platform: 'android' },
    ready: (run) => setTimeout(run),
    biz: {
      navigation: {
        setRight({ show, text, onSuccess }) {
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
          if (corpId) onSuccess?.({ code: `dingtalk-${corpId}` })
          else onFail?.({ errorMessage: 'corpId is missing' })
        },
      },
    },
  }
}
