import { addTexts } from '@/kit/text'

addTexts({
  'car.bindFirst': ['请绑定车辆', 'Add a vehicle first'],
})
