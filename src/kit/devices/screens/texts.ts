/*
 * Registers the wording of the simulated phone's own screens: permission prompts, settings, the
 * scanner and the other apps that can come to the front. It exports nothing and takes effect when
 * it is imported, so the import has to run before one of these texts is looked up. The keys share
 * the prefix "phone.", which keeps them apart from the "device." texts that the app's own messages
 * use.
 */
import { addTexts } from '@/kit/text'

// Each entry holds the Chinese text first and the English one second. Both are plain strings, so
// the compiler wouldn't notice a swapped pair. Names that are the same in both languages, such as
// QQ, are still given twice. Several key endings equal values used in code: "settings.wifi" a
// settings page, "scan.qr" a code kind, "app.amap" an app to visit. A new value of that sort needs
// its text here too.
addTexts({
  'phone.ask.location': [
    '允许此应用获取此设备的位置信息吗？',
    "Allow this app to access this device's location?",
  ],
  'phone.ask.camera': [
    '允许此应用拍摄照片和录制视频吗？',
    'Allow this app to take pictures and record video?',
  ],
  'phone.ask.album': ['允许此应用访问照片和视频吗？', 'Allow this app to access photos and videos?'],
  'phone.ask.microphone': ['允许此应用录音吗？', 'Allow this app to record audio?'],
  'phone.ask.call': ['允许此应用拨打电话吗？', 'Allow this app to make phone calls?'],
  'phone.ask.bluetooth': [
    '允许此应用查找并连接附近的设备吗？',
    'Allow this app to find and connect to nearby devices?',
  ],
  'phone.ask.notifications': ['允许此应用发送通知吗？', 'Allow this app to send you notifications?'],
  'phone.allow': ['允许', 'Allow'],
  'phone.deny': ['不允许', "Don't allow"],
  'phone.back': ['返回', 'Back'],

  'phone.settings.app': ['应用权限', 'App permissions'],
  'phone.settings.location': ['位置信息', 'Location'],
  'phone.settings.bluetooth': ['蓝牙', 'Bluetooth'],
  'phone.settings.wifi': ['WLAN', 'Wi-Fi'],
  'phone.settings.notifications': ['通知', 'Notifications'],
  'phone.location': ['位置信息', 'Location'],
  'phone.camera': ['相机', 'Camera'],
  'phone.album': ['照片和视频', 'Photos and videos'],
  'phone.microphone': ['麦克风', 'Microphone'],
  'phone.call': ['电话', 'Phone'],
  'phone.bluetooth': ['附近的设备', 'Nearby devices'],
  'phone.notifications': ['通知', 'Notifications'],

  'phone.scan.any': ['将二维码或条形码放入框内', 'Hold the code inside the frame'],
  'phone.scan.qr': ['将二维码放入框内', 'Hold the QR code inside the frame'],
  'phone.scan.bar': ['将条形码放入框内', 'Hold the barcode inside the frame'],
  'phone.scan.noCamera': [
    '无法使用相机，请在下方输入编码',
    "The camera isn't available. Type the code below.",
  ],
  'phone.scan.type': ['也可以输入编码', 'Or type the code'],
  'phone.scan.done': ['完成', 'Done'],

  'phone.app.amap': ['高德地图', 'Amap'],
  'phone.app.baiduMap': ['百度地图', 'Baidu Maps'],
  'phone.app.tencentMap': ['腾讯地图', 'Tencent Maps'],
  'phone.app.wechat': ['微信', 'WeChat'],
  'phone.app.alipay': ['支付宝', 'Alipay'],
  'phone.app.qq': ['QQ', 'QQ'],
  'phone.app.weibo': ['微博', 'Weibo'],
  'phone.app.store': ['应用商店', 'App store'],
  'phone.app.apple': ['Apple', 'Apple'],
  'phone.app.carrier': ['运营商认证', 'Your carrier'],
  'phone.app.return': ['返回应用', 'Back to the app'],
  'phone.app.cancel': ['取消', 'Cancel'],
})
