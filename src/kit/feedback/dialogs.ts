/*
 * Opens dialogs and turns the user's reaction into a promise. The exported questions pick a sheet
 * and pass it to `ask`, which mounts it in an element of its own. The sheet reports its answer and
 * its closing separately, and undefined stands for giving up.
 */
import { type Component, createApp } from 'vue'
import ChoiceSheet from './ChoiceSheet.vue'
import DialogSheet from './DialogSheet.vue'

export interface DialogOptions {
  title?: string
  content?: string
  confirmText?: string
  cancelText?: string
  confirmColor?: string
  cancelColor?: string
  /** Confirming deletes or ends something. */
  danger?: boolean
  /** Only the confirm button. */
  single?: boolean
}

export interface PromptOptions extends DialogOptions {
  value?: string
  placeholder?: string
  maxLength?: number
}

export interface ChoiceOptions {
  title?: string
  content?: string
  entries: (string | { text: string; color?: string; disabled?: boolean })[]
  cancelText?: string
}

/** Mounts a dialog as a Vue app of its own, so that it survives navigation, and resolves with its answer. */
export function ask<Answer>(view: Component, props: Record<string, unknown>): Promise<Answer | undefined> {
  return new Promise((resolve) => {
    const place = document.body.appendChild(document.createElement('div'))
    const root = createApp(view, {
      ...props,
      onAnswer: resolve,
      // Unmounting waits for this event and not for the answer, so the sheet can stay on screen
      // after the promise has resolved.
      onClosed: () => {
        root.unmount()
        place.remove()
      },
    })
    root.mount(place)
  })
}

export async function confirm(options: DialogOptions): Promise<boolean> {
  // Compares with undefined because an empty string is also an answer and would count as a refusal
  // if tested for truth.
  return (await ask<string>(DialogSheet, { options })) !== undefined
}

export function prompt(options: PromptOptions): Promise<string | undefined> {
  return ask<string>(DialogSheet, { options, hasField: true })
}

/**
 * Index 0 is a valid choice, so callers must test for undefined.
 */
export function choose(options: ChoiceOptions): Promise<number | undefined> {
  return ask<number>(ChoiceSheet, { options })
}
