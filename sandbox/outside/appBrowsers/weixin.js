/* A small WeChat: the browser's own dialogs stand in for its screens. */
{
  // Files picked through chooseImage, keyed by the object URL handed out as their local id.
  // getLocalImgData and uploadImage receive that id alone, so they find the file here.
  const pictures = new Map()
  const waiting = []
  let isSigned = false

  const readPicture = (file) =>
    new Promise((resolve) => {
      const reader = new FileReader()
      reader.onload = () => resolve(reader.result)
      reader.readAsDataURL(file)
    })

  /** Asks whether to open the phone app; refusing stands for a phone without it. */
  class LaunchTag extends HTMLElement {
    connectedCallback() {
      this.attachShadow({ mode: 'closed' }).innerHTML = this.querySelector('script').text
      this.addEventListener('click', () =>
        this.dispatchEvent(new Event(confirm('即将打开 App') ? 'launch' : 'error')),
      )
      this.dispatchEvent(new Event('ready'))
    }
  }

  window.jWeixin = {
    /** What the share menu would send. */
    shared: {},

    // Without a signature no tag is defined and the callbacks of ready stay queued until a later
    // call brings one.
    config({ signature, openTagList }) {
      isSigned = Boolean(signature)
      for (const name of isSigned ? openTagList : []) customElements.define(name, LaunchTag)
      // The timer lets the calling script finish first. splice(0) empties the queue as it hands it
      // over, so a second config doesn't run the same callbacks again.
      if (isSigned) setTimeout(() => waiting.splice(0).forEach((run) => run()))
    },
    ready: (run) => (isSigned ? setTimeout(run) : waiting.push(run)),
    error() {},

    updateAppMessageShareData({ success, ...card }) {
      this.shared.session = card
      success?.({})
    },
    updateTimelineShareData({ success, ...card }) {
      this.shared.timeline = card
      success?.({})
    },

    chooseImage({ count, success, cancel }) {
      const input = document.createElement('input')
      Object.assign(input, { type: 'file', accept: 'image/*', multiple: count > 1 })
      input.oncancel = () => cancel?.()
      input.onchange = () => {
        // The input only knows one file or many, so the count is enforced here: of five pictures
        // picked with a count of 3, the first three get ids.
        const localIds = [...input.files].slice(0, count).map((file) => {
          const id = URL.createObjectURL(file)
          pictures.set(id, file)
          return id
        })
        success?.({ localIds })
      }
      input.click()
    },
    async getLocalImgData({ localId, success }) {
      success?.({ localData: await readPicture(pictures.get(localId)) })
    },
    async uploadImage({ localId, success, fail }) {
      const body = new FormData()
      body.append('media', pictures.get(localId))
      const answer = await fetch('/weixin/media', { method: 'POST', body })
      if (answer.ok) success?.({ serverId: await answer.text() })
      else fail?.({ errMsg: 'uploadImage:fail' })
    },

    previewImage: ({ current }) => window.open(current),
    scanQRCode({ success, cancel }) {
      // Only a dismissed prompt gives null; an empty entry still counts as a scanned result.
      const resultStr = prompt('扫到的内容')
      if (resultStr === null) cancel?.()
      else success?.({ resultStr })
    },
  }

  window.WeixinJSBridge = {
    /** Covers the page with WeChat's pay page until that reports its outcome. */
    invoke(operation, options, answer) {
      const frame = document.createElement('iframe')
      frame.title = '微信支付'
      // The package is itself a query string: "prepay_id=abc" opens the pay page for trade "abc".
      frame.src = `/weixin/pay?trade=${new URLSearchParams(options.package).get('prepay_id')}`
      frame.style.cssText = 'position: fixed; inset: 0; z-index: 9999; width: 100%; height: 100%; border: 0'
      // The listener hears every message to the window, so it ignores those from elsewhere than
      // its own frame. It has a name in order to remove itself, so that one payment answers once:
      // "ok" arrives as "<operation>:ok".
      addEventListener('message', function finish({ source, data }) {
        if (source !== frame.contentWindow) return
        removeEventListener('message', finish)
        frame.remove()
        answer({ err_msg: `${operation}:${data}` })
      })
      document.body.append(frame)
    },
  }
  // Comes last, because listeners may call the bridge as soon as they hear this.
  document.dispatchEvent(new Event('WeixinJSBridgeReady'))
}
