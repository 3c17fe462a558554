import type { Component } from 'vue'
import { asText, type DataRecord } from '@/kit/data'

/** One row of `FormInfo`. Pages add what they need to know when it is tapped. */
export interface FormInfoRow {
  fieldName: string
  /** The key of its value in `formData`. */
  fieldCode?: string
  /** What fills the right side; other names tell the page what a tap opens. */
  controlType?: 'switch' | 'input' | 'slot' | (string & {})
  /** An icon, or a picture's address; "-" keeps its place free. */
  leftIcon?: Component | string
  /** The value's text when the row has none of its own. */
  fieldText?: (formData: DataRecord) => string
  /** A hint for an empty value. */
  fieldTip?: string
  /** The key of a text that is shown in place of the raw value. */
  fieldCodeStr?: string
  /** The key of a notice beside the value. */
  tipsCode?: string
  /** The key of the value's look: "success", "warning", "error" or "accent". */
  textClassFieldCode?: string
  redPoint?: boolean
  redPointNum?: number
  /** The row leads somewhere. */
  rightIcon?: boolean
  isCopy?: boolean
  /** The value that means on; without it only true does. */
  openSwitch?: string | number | boolean
  disabled?: boolean
  /** A switch was moved: it stays as it is until `formData` says otherwise. */
  change?: (isOn: boolean, row: FormInfoRow) => void
  /** Attributes of the input, or what the slot gets. */
  data?: DataRecord
  slotName?: string
}

export function valueOf(formData: DataRecord, code = ''): string {
  return asText(formData[code])
}

export function isSwitchedOn({ fieldCode = '', openSwitch }: FormInfoRow, formData: DataRecord): boolean {
  const value = formData[fieldCode]
  // Back-ends send the same number now as a number, now as a text.
  return value === true || (openSwitch !== undefined && String(value) === String(openSwitch))
}
