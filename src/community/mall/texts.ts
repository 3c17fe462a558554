/*
 * Registers on import the text for having no usable coupons.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'mall.noColumnCoupons': ['还没有可使用优惠券哦', 'No usable coupons'],
})
