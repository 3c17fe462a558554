import type { InjectionKey } from 'vue'

/** The id of a row's title: the control inside the row is named by it. */
export const cellTitle: InjectionKey<string> = Symbol('cell title')
