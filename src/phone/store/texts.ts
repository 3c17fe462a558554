/*
 * Registers two messages about the current vehicle, in Chinese and English.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'car.bindFirst': ['请绑定车辆', 'Add a vehicle first'],
  'car.switched': ['当前车辆已切换，操作未执行', 'The current vehicle has changed. Nothing was sent.'],
})
