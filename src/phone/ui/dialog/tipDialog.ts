import type { DateFormat } from '@/kit/views/dateWheels'

/** A tag chosen by the caller, passed back with every event. */
export type DialogType = string | undefined

export interface TipMessage {
  content?: string
  title?: string
  /** "" leaves only the confirm button. */
  cancelText?: string
  confirmText?: string
  /** "success", "warn" or "error" show an icon above the text. */
  msgType?: string
  dialogType?: DialogType
  dialogCallback?: (action: 'confirm' | 'close', dialogType: DialogType) => void
  /** The buttons leave the dialog open: the page closes it. */
  beforeClose?: boolean
}

export interface TipPickerRow {
  fieldName: string
  fieldCode?: string
}

/** `change` receives the options again, so a settings row can serve as its own options. */
export type TipPickerOptions = SelectOptions | DateOptions | RegionOptions

export interface SelectOptions {
  controlType: 'select'
  fieldName?: string
  listData: TipPickerRow[]
  change: (fieldCode: string, pickerData: SelectOptions, row: TipPickerRow) => void
}

export interface DateOptions {
  controlType: 'date'
  fieldName?: string
  dateFormat?: Extract<DateFormat, 'yyyy' | 'yyyy-MM' | 'yyyy-MM-dd'>
  change: (date: string, pickerData: DateOptions) => void
}

export interface RegionOptions {
  controlType: 'regionSelection'
  fieldName?: string
  /** "province" offers provinces alone, "city" ends with the cities. */
  selArea?: 'province' | 'city'
  /** Ids and names of province, city and district. */
  change: (ids: string[], pickerData: RegionOptions, names: string[]) => void
}
