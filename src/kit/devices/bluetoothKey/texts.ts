/*
 * Registers the Chinese and English wording, in that order, for the key's results and connection
 * log.
 */
import { addTexts } from '@/kit/text'

// Result messages are looked up by suffix each time they are read: `result(1002, 'timeout')` needs
// `device.key.timeout` here.
addTexts({
  'device.key.done': ['操作成功', 'Done'],
  'device.key.notConnected': ['蓝牙未连接', 'Bluetooth is not connected'],
  'device.key.missing': ['此处无法使用蓝牙钥匙', "The Bluetooth key isn't available here"],
  'device.key.timeout': [
    '车辆没有响应，请靠近车辆重试',
    "Your vehicle didn't respond. Move closer and try again.",
  ],
  'device.key.refused': ['车辆拒绝了该操作', 'Your vehicle refused the command'],
  'device.key.sent': ['指令已下发，请稍候', 'Command sent'],
  'device.key.followed': ['指令已下发，正在等待车辆确认', 'Command sent. Waiting for the vehicle.'],
  'device.key.connected': ['已连接 {vehicle}', 'Connected to {vehicle}'],
  'device.key.lost': ['蓝牙连接已断开', 'Bluetooth disconnected'],
  'device.key.command': ['发送 {command}', 'Sent {command}'],
})
