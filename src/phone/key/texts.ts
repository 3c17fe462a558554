/*
 * Registers the key's texts as a side effect of being imported, each with its Chinese wording
 * first and the English one second.
 */
import { addTexts } from '@/kit/text'

// The names are looked up as plain strings, such as "key.unlockFailed" in the `SLIDES` table of
// `useBlue`, so a renamed entry must be changed there as well.
addTexts({
  'key.slide': ['右滑开机', 'Slide to power on'],
  'key.hold': ['长按锁车', 'Hold to lock'],
  'key.unlocking': ['解锁中', 'Unlocking'],
  'key.unlocked': ['解锁成功', 'Unlocked'],
  'key.locking': ['锁车中', 'Locking'],
  'key.locked': ['锁车成功', 'Locked'],
  'key.unlockFailed': ['解锁失败', "Couldn't unlock"],
  'key.lockFailed': ['锁车失败', "Couldn't lock"],
  'key.finding': ['寻车中...', 'Finding your vehicle...'],
  'key.findFailed': ['寻车失败', "Your vehicle didn't respond"],

  'key.cards': ['NFC钥匙管理', 'NFC keys'],
  'key.opening': ['开启中...', 'Turning on...'],
  'key.closing': ['关闭中...', 'Turning off...'],
  'key.opened': ['开启成功', 'Turned on'],
  'key.closed': ['关闭成功', 'Turned off'],
  'key.deleting': ['删除中...', 'Deleting...'],
  'key.deleteFailed': ['删除失败', "Couldn't delete"],
  'key.failed': ['操作失败', "That didn't work"],
  'key.noUid': ['无效的卡UID', 'Invalid card UID'],

  'key.logs': ['蓝牙日志', 'Bluetooth log'],
  'key.noLogs': ['还没有记录', 'Nothing logged yet'],
  'key.clearLogs': ['清除', 'Clear'],
})
