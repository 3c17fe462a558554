import { addTexts } from './text'

/** The texts of the kit's own views and dialogs. */
addTexts({
  'kit.ok': ['确定', 'OK'],
  'kit.cancel': ['取消', 'Cancel'],
  'kit.close': ['关闭', 'Close'],
  'kit.clear': ['清空', 'Clear'],
  'kit.search': ['搜索', 'Search'],
  'kit.loading': ['加载中', 'Loading'],
  'kit.empty': ['这里还没有内容', 'Nothing here yet'],
  'kit.failed': ['加载失败', "Couldn't load"],
  'kit.actionFailed': ['操作失败，请稍后重试', "That didn't work. Please try again."],
  'kit.retry': ['重试', 'Try again'],
  'kit.showPassword': ['显示密码', 'Show password'],
  'kit.hidePassword': ['隐藏密码', 'Hide password'],
  'kit.less': ['减少', 'Less'],
  'kit.more': ['增加', 'More'],
  'kit.noPicture': ['没有可以查看的图片', 'There is no picture to show'],
  'kit.removePicture': ['移除图片', 'Remove the picture'],
  'kit.webPage': ['网页内容', 'Web page'],
  'kit.release': ['松开刷新', 'Release to refresh'],
  'kit.pull': ['下拉刷新', 'Pull to refresh'],
  'kit.year': ['{n} 年', '{n}'],
  'kit.month': ['{n} 月', '{n}'],
  'kit.day': ['{n} 日', '{n}'],
  'kit.hour': ['{n} 时', '{n}'],
  'kit.minute': ['{n} 分', '{n}'],
})
