/*
 * Registers the vehicle settings' texts, each in Chinese and English.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'carSetting.title': ['车辆设置', 'Vehicle settings'],
  'carSetting.ota': ['OTA升级', 'Firmware update'],
  'carSetting.pending': ['正在下发…', 'Sending…'],
})
