/*
 * Registers the home page's wording as soon as the module is imported; it exports nothing. Each
 * key holds the Chinese text first and the English one second. A placeholder in braces, such as
 * `{word}` or `{value}`, stands in both languages under the same name, so renaming one means
 * renaming the other.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'home.searchHint': ['请输入想要搜索的内容', 'Search the community'],
  'home.trending': ['大家都在搜：{word}', 'Trending: {word}'],
  'home.messages': ['消息', 'Messages'],
  'home.me': ['我的', 'Me'],
  'home.logIn': ['登录', 'Log in'],
  'home.channels': ['频道', 'Channels'],
  'home.editChannels': ['编辑频道', 'Edit channels'],
  'home.notice': ['公告', 'Notice'],
  'home.empty': ['还没有可以浏览的内容', 'Nothing to read yet'],
  'home.loadMore': ['加载更多...', 'Loading more...'],
  'home.locating': ['正在定位请稍后', 'Finding your location'],
  'home.locate': ['重新定位', 'Try again'],
  'home.noCity': ['未获取到您的定位', 'Your location is unknown'],
  'home.noPosition': ['获取位置信息失败', "Couldn't get your location"],
  'home.checkPosition': ['请检查是否开启手机定位后重试', 'Check that location is turned on, then try again'],
  'home.phone': ['联系电话: {value}', 'Phone: {value}'],
  'home.address': ['联系地址: {value}', 'Address: {value}'],
  'home.complaints': ['投诉渠道: {value}', 'Complaints: {value}'],
  'home.advert': ['广告', 'Ad'],
  'home.closeAdvert': ['关闭广告', 'Close the ad'],
})
