/*
 * Registers the wording of the storefront and its notices when imported. Times such as "Yesterday
 * 12:30" are fixed text. Chinese discounts name the share still to be paid, so 九折 becomes 10% off
 * and 七五折 25% off.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'storefront.categories': ['商品分类', 'Categories'],
  'storefront.searchHint': ['大家都在搜：夏日消暑神器', 'Trending: summer riding gear'],

  'notices.details': ['查看详情', 'Details'],
  'notices.over': ['活动结束', 'Ended'],
  'notices.yesterday': ['昨天 12:30', 'Yesterday 12:30'],
  'notices.helmets': ['新款全盔上市，会员九折', 'New full-face helmets, 10% off for members'],
  'notices.helmetsIntro': [
    '双镜片，预留耳机槽，四种颜色现货发售。',
    'Dual visors, room for a headset, four colors in stock.',
  ],
  'notices.care': ['换季保养周：油品满 150 减 20', 'Service week: ¥20 off oils from ¥150'],
  'notices.camping': ['周末露营装备拼团', 'Weekend group buy on camping gear'],
  'notices.campingIntro': [
    '帐篷、保温壶两人成团，低至七五折。',
    'Tents and thermoses, 25% off for groups of two.',
  ],
})
