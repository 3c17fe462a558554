import { createApp } from 'vue'
import type { PanelSection } from '.'
import DevicePanel from './DevicePanel.vue'

export function showPanel(sections: PanelSection[]): void {
  createApp(DevicePanel, { sections }).mount(document.body.appendChild(document.createElement('div')))
}
