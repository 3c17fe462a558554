/*
 * Adds the cart's texts, Chinese first and English second. Placeholders such as `{count}` and
 * `{name}` are the same in both languages.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'cart.empty': ['购物车为空', 'Your cart is empty'],
  'cart.limit': ['(每人限购{count}件)', '(up to {count} per person)'],
  'cart.quantity': ['{name}的数量', 'Quantity of {name}'],
  'cart.remove': ['删除{name}', 'Remove {name}'],
  'cart.askRemove': ['从购物车删除这件商品？', 'Remove this from your cart?'],
  'cart.clear': ['清空', 'Clear'],
  'cart.askClear': ['清空购物车？', 'Empty your cart?'],
  'cart.total': ['合计', 'Total'],
  'cart.checkOut': ['去结算', 'Check out'],
})
