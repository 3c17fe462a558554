/* A small installation service: the app is never installed, so it leads to the store. */
window.XInstall = class {
  constructor({ onready }, parameters) {
    this.parameters = parameters
    setTimeout(() => onready?.())
  }

  wakeupOrInstall() {
    location.assign(`/store/app?${new URLSearchParams(this.parameters)}`)
  }
}
