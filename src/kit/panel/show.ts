/*
 * Mounts the panel as a separate Vue app in its own element at the end of the body.
 */
import { createApp } from 'vue'
import DevicePanel from './DevicePanel.vue'

export function showPanel(): void {
  createApp(DevicePanel).mount(document.body.appendChild(document.createElement('div')))
}
