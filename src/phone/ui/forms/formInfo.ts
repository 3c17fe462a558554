import type { Component } from 'vue'
import { asText, type DataRecord } from '@/kit/data'

/** One row of `FormInfo`. Pages may add fields that their tap handler needs. */
export interface FormInfoRow {
  fieldName: string
  /** The key of its value in `formData`. */
  fieldCode?: string
  /** The control on the right. Any other name is for the page to interpret on a tap. */
  controlType?: 'switch' | 'input' | 'slot' | (string & {})
  /** An icon or a picture's URL; "-" reserves the space. */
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
  /** Shows an arrow. */
  rightIcon?: boolean
  isCopy?: boolean
  /** The value that means on; without it only true does. */
  openSwitch?: string | number | boolean
  disabled?: boolean
  /** Called when the switch is tapped; it only moves once `formData` changes. */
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
  // Back-ends send the same value sometimes as a number and sometimes as a string.
  return value === true || (openSwitch !== undefined && String(value) === String(openSwitch))
}
