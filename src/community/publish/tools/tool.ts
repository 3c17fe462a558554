import type { Component } from 'vue'

/** A button of a `ToolLine`. */
export interface Tool {
  label: string
  icon: Component
  run: () => unknown
}
