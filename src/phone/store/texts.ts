import { addTexts } from '@/kit/text'

addTexts({
  'car.bindFirst': ['请绑定车辆', 'Add a vehicle first'],
  'car.notLoaded': ['车辆信息加载失败，请稍后再试', "Couldn't load your vehicle. Try again later."],
  'car.expired': ['您的爱车{name}，车联网服务已到期！', 'Connected services for {name} have expired'],
  'car.expiredNote': ['未续费前，此功能无法使用', 'Renew to use this feature.'],
  'car.renewLater': ['暂不续费', 'Not now'],
  'car.renew': ['立即续费', 'Renew now'],
})
