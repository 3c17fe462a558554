/*
 * Registers the texts of the settings page and the blacklist on import, the Chinese wording first
 * and the English second.
 */
import { addTexts } from '@/kit/text'

// The questions asked before clearing the cache and logging out are looked up by key in
// useSettings. In askUnblock, {name} is a placeholder and has to stay in both wordings.
addTexts({
  'settings.title': ['设置', 'Settings'],
  'settings.profile': ['个人资料', 'Profile'],
  'settings.security': ['账号与安全', 'Account and security'],
  'settings.privacy': ['隐私', 'Privacy'],
  'settings.addresses': ['收货地址', 'Addresses'],
  'settings.clearCache': ['清除缓存', 'Clear the cache'],
  'settings.askClear': ['确定要清空缓存吗？', 'Clear the cache?'],
  'settings.cleared': ['清除成功', 'Cleared'],
  'settings.scan': ['扫一扫', 'Scan a code'],
  'settings.popups': ['站内消息弹窗提示', 'Show message pop-ups'],
  'settings.recommendations': ['频道内容推荐', 'Suggest channel posts'],
  'settings.about': ['关于我们', 'About us'],
  'settings.logOut': ['退出登录', 'Log out'],
  'settings.askLogOut': ['确定要退出登录吗？', 'Log out?'],

  'settings.blacklist': ['黑名单', 'Blocked members'],
  'settings.nobodyBlocked': ['您还没有拉黑任何人', "You haven't blocked anyone"],
  'settings.unblock': ['解除拉黑', 'Unblock'],
  'settings.askUnblock': ['将" {name} "解除拉黑', 'Unblock {name}?'],
  'settings.unblocked': ['已移出黑名单', 'Unblocked'],
})
