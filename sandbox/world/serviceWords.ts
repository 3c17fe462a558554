/** The after-sales service's own words in English: guides, fault codes, terms and answers. */
export const serviceWords: Record<string, string> = {
  使用指南: 'User guide',
  车辆说明书: 'Manuals',
  车主手册: "Owner's manual",
  '仪表、操作、保养周期与保修条款。': 'Display, controls, service intervals and warranty.',
  一分钟看懂出发前检查: 'The pre-ride check in one minute',
  '胎压、链条、灯光和刹车，出发前看一遍。':
    'Tires, chain, lights and brakes: look them over before you leave.',
  手机钥匙怎么用: 'Using your phone as the key',
  '蓝牙连接后，滑动即可开机或锁车。':
    'Once Bluetooth is connected, your phone powers on and locks the vehicle.',
  '请先打开手机蓝牙并靠近车辆，右上角的蓝牙图标变蓝即表示已连接。':
    'Turn on Bluetooth and walk up to the vehicle. The icon at the top right turns blue when it is connected.',
  '向右滑动开机，长按锁车。若连接失败，请关闭再打开蓝牙后重试。':
    "Slide to power on, and hold to lock. If it doesn't connect, turn Bluetooth off and on again.",
  如何绑定爱车: 'Adding your vehicle',
  '准备好 17 位车架号，一分钟完成绑定。': 'It takes a minute. Have the 17-character VIN ready.',
  '车架号在行驶证和车头右侧的铭牌上，可以扫描条码，也可以手动输入。':
    'The VIN is on the registration and on the plate at the front right. Scan its barcode or type it.',
  设置电子围栏: 'Setting a geofence',
  '爱车驶出范围时，第一时间通知您。': 'Know at once when your vehicle leaves the area.',
  '在车辆设置中打开电子围栏，点按地图选择中心，再用滑杆调整半径。':
    'Open the geofence in the vehicle settings, tap the map to place its center, and set the radius with the slider.',
  固件升级前的准备: 'Before a firmware update',
  '停稳、熄火、信号好、电量足。': 'Parked, engine off, good signal, battery charged.',
  '升级期间请勿操作车辆。若中途失败，车辆会自动恢复到当前版本。':
    "Don't use the vehicle during the update. If it fails, the vehicle returns to its current version.",
  震动报警灵敏度怎么选: "Choosing the vibration alarm's sensitivity",
  '停在楼下选“适中”，停在路边选“灵敏”。': 'Medium by your door, High by the roadside.',
  '车辆上锁后震动报警才会生效。用拖车运输时，请先关闭。':
    'The alarm only works while the vehicle is locked. Turn it off before the vehicle goes on a trailer.',
  仪表指示灯说明: 'What the warning lights mean',
  '红色马上停，黄色尽快查，绿色和蓝色放心骑。':
    'Red: stop now. Amber: have it checked soon. Green and blue: ride on.',
  '机油压力灯亮起时请立即停车熄火，检查机油液面。':
    'If the oil pressure light comes on, stop the engine at once and check the oil level.',
  首次保养须知: 'Your first service',
  '首保为 1000 公里或三个月，以先到者为准。':
    'It is due after 1,000 km or three months, whichever comes first.',
  '首保免费更换机油和机滤，请携带保养手册到店。':
    'Oil and filter are changed for free. Please bring your service book.',

  在安卓手机上打开消息提醒: 'Turning on notifications on Android',
  '打开系统设置，进入“通知管理”，找到本应用。':
    'Open the system settings, then Notifications, and find this app.',
  '打开“允许通知”“锁屏显示”和“横幅”。': 'Allow notifications, also as banners and on the lock screen.',
  在苹果手机上打开消息提醒: 'Turning on notifications on iPhone',
  '打开“设置”，进入“通知”，选择本应用，打开“允许通知”。':
    'Open Settings, then Notifications, choose this app, and turn on Allow Notifications.',
  '提醒来了却没有声音？': 'Notifications make no sound?',
  '请检查媒体音量和静音开关，并在通知设置中选择一个提示音。':
    'Check the volume and the mute switch, and choose a sound in the notification settings.',
  省电模式下收不到提醒: 'No notifications in power saving mode',
  '请把本应用加入省电白名单，并允许它在后台运行。':
    'Exclude this app from power saving, and let it run in the background.',

  进气压力传感器电压过低: 'Intake pressure sensor voltage low',
  进气压力传感器电压过高: 'Intake pressure sensor voltage high',
  进气温度传感器电压过低: 'Intake temperature sensor voltage low',
  进气温度传感器电压过高: 'Intake temperature sensor voltage high',
  水温传感器电压过低: 'Coolant temperature sensor voltage low',
  水温传感器电压过高: 'Coolant temperature sensor voltage high',
  节气门位置传感器电压过低: 'Throttle position sensor voltage low',
  节气门位置传感器电压过高: 'Throttle position sensor voltage high',
  氧传感器信号电压过低: 'Oxygen sensor voltage low',
  一缸喷油器电路开路: 'Injector circuit open, cylinder 1',
  二缸喷油器电路开路: 'Injector circuit open, cylinder 2',
  '发动机水温过高，请停车冷却': 'Coolant too hot: stop and let the engine cool',
  燃油泵继电器电路故障: 'Fuel pump relay circuit fault',
  '曲轴位置传感器无信号，无法启动': "No signal from the crankshaft sensor: the engine won't start",
  一缸点火线圈电路故障: 'Ignition coil circuit fault, cylinder 1',
  散热风扇控制电路故障: 'Cooling fan circuit fault',
  电瓶电压过低: 'Battery voltage low',
  前轮轮速传感器信号异常: 'Front wheel speed sensor signal faulty',
  后轮轮速传感器信号异常: 'Rear wheel speed sensor signal faulty',
  前轮胎压过低: 'Front tire pressure low',
  与仪表的通信中断: 'Lost communication with the display',

  '1. 套餐支付后立即生效，未到期的天数自动顺延。\n2. 服务与车架号绑定，车辆过户后随车转移。\n3. 虚拟服务一经开通，不支持退款。':
    "1. A plan starts as soon as it is paid and adds to your remaining days.\n2. The service belongs to the vehicle and passes to its next owner.\n3. Once started, it can't be refunded.",
  '支付订金后，门店会在一个工作日内与您联系。订金可抵车款，提车前可随时退还。':
    'A dealer will contact you within one working day. The deposit counts toward the price and can be refunded until you pick up the vehicle.',
  油箱容量: 'Fuel tank',
  续航里程: 'Range',
  '全系标配 ABS、全彩液晶仪表和一年智能服务。':
    'ABS, a color display and a year of smart services come as standard.',
  '另配加高风挡、电加热手把和原厂三箱，说走就走。':
    'With a tall screen, heated grips and three cases, it is ready to leave when you are.',
  '轻装上阵，通勤和周末跑山都合适。': 'Light enough for the commute, and for the hills on the weekend.',

  '您好，反馈已收到，我们已转交相关同事，会在一个工作日内联系您。':
    'Hello, we have passed your feedback on and will contact you within one working day.',
  '补充信息已收到，谢谢您，我们继续跟进。': 'Thank you for the details. We are following it up.',
  '您好，请问最近加的是几号汽油？方便的话请拍一段启动时的视频。':
    'Hello, which grade of fuel did you last fill up with? A video of the start would help, too.',
  '感谢您的建议，新版本已经支持，欢迎更新体验。':
    'Thank you for the suggestion. The new version of the app can do that.',
  '方向柱轴承间隙偏大，已重新调整并试车，异响消失。保修期内不收费。':
    'The steering bearing had too much play. We adjusted it, and the noise was gone on a test ride. Free under warranty.',
  '车主周末方便到店。': 'The owner can come in on weekends.',
}
