import type { Component } from 'vue'

interface Side {
  icon: Component
  /** Its name for screen readers. */
  label: string
}

export interface TopBarConfig {
  left?: Side
  search: { placeholder: string }
  right?: Side
}

export type TopBarEntry = keyof TopBarConfig
