import type { InjectionKey } from 'vue'

/** The id of a row's title, which labels the control inside the row. */
export const cellTitle: InjectionKey<string> = Symbol('cell title')
