/*
 * Registers the wording of the instrument upgrade when it is imported; it exports nothing, so an
 * import without names is enough, as in api.test.ts. The screens in model.ts carry only keys, and
 * most of the texts behind them are found here, next to the messages for refused addresses,
 * damaged packages and rollbacks. Other keys of those screens, such as 'app.ota8' and
 * 'upgrades.running', are not among these.
 */
import { addTexts } from '@/kit/text'

// Each pair holds the Chinese text first and the English second. Renaming a key means changing its
// users too, for example 'instrument.damaged' in api.ts. The prefix LFRIDE- in
// 'instrument.joinInSettings' has to stay the one that isInstrumentWifi tests, or riders would
// look for a network that the check doesn't recognise.
addTexts({
  'instrument.stay': [
    '下载、升级过程中请勿退出页面，并保持车辆上电状态',
    'Stay on this page and keep the vehicle powered on while downloading and updating.',
  ],
  'instrument.uploaded': [
    '上传完成，请等待仪表重启后，将手机重新连接仪表的WIFI获取最新状态',
    'The upload is complete. Once the display has restarted, join its Wi‑Fi again to see the result.',
  ],
  'instrument.beforeDownload': [
    '当前操作请勿链接仪表WIFI，如果无法进入页面或下载，请检查网络是否正常',
    "Don't join the display's Wi‑Fi yet. If the page or the download fails, check your network.",
  ],
  'instrument.duringDownload': [
    '当前操作请勿链接仪表WIFI，如果无法下载，请检查网络是否正常',
    "Don't join the display's Wi‑Fi yet. If the download fails, check your network.",
  ],
  'instrument.download': ['下载升级包', 'Download the package'],
  'instrument.downloading': ['升级包下载中...', 'Downloading the package...'],
  'instrument.joinInSettings': [
    '前往系统设置连接LFRIDE-开头的WIFI',
    'In the settings, join the Wi\u2011Fi whose name begins with LFRIDE-',
  ],
  'instrument.comeBack': ['连接成功后返回APP继续操作', 'Then come back here to continue.'],
  'instrument.detecting': ['正在检测仪表连接...', 'Looking for the display...'],
  'instrument.join': ['去连接仪表WIFI', "Join the display's Wi‑Fi"],
  'instrument.keepWifi': ['请勿断开仪表WIFI连接', "Stay on the display's Wi‑Fi"],
  'instrument.version': ['当前仪表版本：{version}', 'Display version: {version}'],
  'instrument.joinAgain': ['请连接仪表WIFI后查看最新信息', "Join the display's Wi‑Fi to see the result"],
  'instrument.startOver': ['重新下载并升级', 'Download and update again'],
  'instrument.restarting': ['仪表重启中...', 'The display is restarting...'],
  'instrument.done': [
    '本次升级已完成，请断开仪表WIFI，避免影响您正常使用网络',
    "The update is complete. Leave the display's Wi‑Fi to get back on the internet.",
  ],
  'instrument.leave': ['去断开仪表WIFI', "Leave the display's Wi‑Fi"],

  'instrument.stage.download': ['下载', 'Download'],
  'instrument.stage.connect': ['连接', 'Connect'],
  'instrument.stage.upgrade': ['升级', 'Update'],
  'instrument.stage.finish': ['完成', 'Finish'],

  'instrument.untrusted': [
    '升级包地址无效，请从官方消息进入',
    "This package's address isn't valid. Open the update from our message.",
  ],
  'instrument.leaveFirst': ['请先断开仪表WIFI再下载', "Leave the display's Wi‑Fi before you download."],
  'instrument.damaged': ['升级包校验失败，请重新下载', 'The package is damaged. Please download it again.'],
  'instrument.rolledBack': [
    '仪表已恢复到原版本，请重新升级',
    'The display went back to its old version. Please update again.',
  ],
})
