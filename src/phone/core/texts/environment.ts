import { addTexts } from '@/kit/text'

/** What developers see when they switch the back-end. */
addTexts({
  'environment.prod': ['正式环境', 'Production'],
  'environment.test': ['测试环境', 'Test'],
  'environment.test_local': ['本地测试环境', 'Local test'],
  'environment.askAddress': ['请输入{name}地址', 'Enter the address for {name}'],
  'environment.currentAddress': ['当前地址：{address}', 'Current address: {address}'],
  'environment.noAddress': ['未设置', 'not set'],
  'environment.askCommunity': ['社区调试地址设置', 'Community debug address'],
  'environment.communityExample': ['例子：{address}', 'Example: {address}'],
  'environment.keep': ['继续使用', 'Keep using it'],
  'environment.switched': ['环境已切换为:{name}', 'Environment switched to: {name}'],
})
