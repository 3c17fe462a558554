/** The telematics back-end's own words in English. Places and articles are known in Chinese alone. */
export const words: Record<string, string> = {
  '登录已失效，请重新登录': 'Your login has lapsed. Please log in again.',
  '系统繁忙，请稍后再试': 'The service is busy. Please try again later.',
  账号或密码错误: 'Wrong account or password',
  验证码错误或已过期: 'The code is wrong or has expired',
  '验证码发送失败，请重试': "The code wasn't sent. Please try again.",
  请绑定手机号: 'Please bind a phone number',
  该账号尚未注册: 'There is no such account',
  该账号已被其他用户绑定: 'This account belongs to somebody else',
  原密码错误: 'The old password is wrong',
  两次输入的密码不一致: 'The passwords differ',
  '密码长度为 8 至 16 位': 'A password has 8 to 16 characters',
  请选择图片: 'Please choose a picture',
  车辆不存在或未绑定: "This vehicle isn't bound to your account",
  未查询到车辆信息: 'No vehicle was found',
  该车辆已被绑定: 'This vehicle is bound already',
  保存成功: 'Saved',
  车型不存在: 'There is no such model',
  电子围栏不存在: 'There is no such geofence',
  围栏半径不能为空: 'A geofence needs a radius',
  消息不存在: 'There is no such message',
  任务参数为空: 'The task has no parameter',
  升级任务不存在: 'There is no such upgrade',

  震动报警: 'Vibration alarm',
  蓄电池低电压报警: 'Low battery voltage',
  '蓄电池电压 11.6V，请及时充电。': 'The battery has 11.6 V left. Please charge it soon.',
  驶出电子围栏: 'Left the geofence',
  驶入电子围栏: 'Entered the geofence',
  发动机水温过高提醒: 'Engine too hot',
  '水温 112℃，请停车检查冷却液。': 'The water has 112 °C. Stop and check the coolant.',

  系统通知: 'Notice',
  车联网服务: 'Connected service',
  仪表固件新版本已发布: 'New firmware for your instrument',
  '【续费提醒】您的车联网服务即将到期': 'Your connected service ends soon',
  您的爱车车联网服务还有: 'The connected service of your vehicle ends in',
  '12 天': '12 days',
  '到期。到期后将无法使用远程定位、报警提醒等功能。':
    '. After that there are no positions, alarms and other remote functions.',
  春季免费检测活动开始预约: 'Free spring check: book now',
  '即日起至月底，到店可享轮胎、刹车、链条、灯光四项免费检测，请提前一天电话预约。':
    'Until the end of the month our shops check tyres, brakes, chain and lights for free. Please call a day ahead.',
  关于系统升级维护的通知: 'Planned maintenance',
  '为了给您更好的体验，系统将于周四凌晨 2:00 至 4:00 升级，期间车辆数据可能延迟。':
    'We upgrade our systems on Thursday from 2:00 to 4:00. Vehicle data may be late during that time.',
  骑行季安全提示: 'Ride safely this season',
  '雨后路滑，请降低车速、拉开车距，山区弯道请勿占用对向车道。祝您一路平安。':
    'Roads are slippery after rain: slow down, keep your distance, and stay in your lane in mountain bends.',
  欢迎加入: 'Welcome',
  '欢迎来到岚峰大家庭！绑定爱车后即可查看位置、行程，并用手机当钥匙。':
    'Welcome to the LF family! Bind your vehicle to see its position and trips, and to use your phone as its key.',
  台风天气出行提示: 'Storm warning',
  '未来两天有强风和暴雨。\n请尽量避免骑行，并把爱车停放在避风处。':
    'Strong wind and heavy rain are expected for two days.\nPlease avoid riding, and park out of the wind.',

  '1、行程详情新增速度曲线\n2、地图打开更快\n3、修复了一些已知问题':
    '1. Trips show their speed as a curve\n2. Maps open faster\n3. Some faults are mended',
  智能仪表: 'Instrument',
  蓝牙钥匙模块: 'Bluetooth key',
  '1、新增骑行数据卡片\n2、优化导航投屏的清晰度\n3、修复低温下偶发的亮度异常':
    '1. New cards with riding data\n2. Sharper navigation\n3. Steady brightness in the cold',
  '车辆网络中断，请移至信号良好的区域后重试':
    'The vehicle lost its network. Move it to a better place and try again.',
  车辆已熄火: 'The engine is off',
  升级期间请勿启动发动机: "Don't start it during the upgrade",
  蓄电池电压正常: 'The battery is charged',
  '电压需高于 12V': 'It needs more than 12 V',
  网络信号良好: 'The signal is good',
  请将车辆停放在信号良好的区域: 'Park where the reception is good',
  '升级过程中仪表会重启一到两次，属正常现象。': 'The instrument restarts once or twice during the upgrade.',
  '请勿断开蓄电池，也不要操作车辆的任何按键。': "Don't disconnect the battery, and don't press any button.",
  '如升级失败，车辆会自动恢复到当前版本，可稍后重试。':
    'If the upgrade fails, the vehicle returns to its present version, and you can try again.',

  常规保养: 'Regular service',
  链条保养: 'Chain',
  首次保养: 'First service',
  未到期: 'Not yet due',
  即将到期: 'Due soon',
  已到期: 'Due',

  '岚峰 追风 500': 'LF Gale 500',
  '岚峰 巡山 450': 'LF Ranger 450',
  '岚峰 疾影 800': 'LF Swift 800',
  '岚峰 追风 300': 'LF Gale 300',
  '岚峰 轻羽 150': 'LF Feather 150',
  '追风 500': 'Gale 500',
  '巡山 450': 'Ranger 450',
  '疾影 800': 'Swift 800',
  '追风 300': 'Gale 300',
  '轻羽 150': 'Feather 150',
  街车: 'Street',
  拉力: 'Rally',
  仿赛: 'Sport',
  踏板: 'Scooter',
  烈焰红: 'Flame red',
  冰川蓝: 'Glacier blue',
  森野绿: 'Forest green',
  曜石黑: 'Obsidian black',
  珍珠白: 'Pearl white',
  落日橙: 'Sunset orange',

  骑行报告: 'Ride report',
  骑行: 'Riding',
  改装: 'Mods',
  用户协议: 'User agreement',
  '欢迎使用岚峰出行。使用本应用前，请您仔细阅读并理解本协议。':
    'Welcome. Please read this agreement carefully before you use the app.',
  '一、账号：您可以用手机号码注册账号，请妥善保管密码和验证码，不要告诉他人。':
    '1. Account: you sign up with your phone number. Keep your password and codes to yourself.',
  '二、车辆服务：远程定位、报警提醒等功能依赖车联网服务，请在服务期内使用。':
    '2. Vehicle: positions, alarms and other remote functions need the connected service.',
  '三、社区：请友善发言，不发布违法、侵权或危险驾驶的内容。':
    '3. Community: be kind, and post nothing unlawful and no dangerous riding.',
  '四、变更与终止：我们更新本协议时会提前通知您。您可以随时注销账号。':
    '4. Changes: we tell you before this agreement changes. You can close your account at any time.',
  隐私协议: 'Privacy agreement',
  '我们只收集提供服务所必需的信息，并说明每一项的用途。':
    'We collect only what our services need, and tell you what each item is for.',
  '位置信息：用于显示您与爱车的距离、导航和寻车。您可以随时在系统设置中关闭。':
    "Position: shows how far away your vehicle is, and the way to it. You can turn it off in the phone's settings.",
  '相机和相册：仅在您扫码、上传头像或发帖时使用。':
    'Camera and album: used only when you scan a code, change your picture or post.',
  '蓝牙：仅用于连接您的爱车。': 'Bluetooth: connects your vehicle, nothing else.',
  '您可以在“账号与安全”中查询、更正或删除您的个人信息。':
    'You can see, correct and delete your personal data under Account and Security.',
  账号注销须知: 'Before you close your account',
  '注销后，您的个人资料、骑行记录和社区内容将被删除，且无法恢复。':
    "Your personal data, trips and posts will be deleted and can't be restored.",
  '注销前请先解绑名下所有车辆，并确认没有进行中的订单。':
    'Unbind all your vehicles first, and make sure that no order is open.',
  绑定说明: 'About binding',
  '1、车架号共 17 位，可在行驶证或车身铭牌上找到。':
    '1. The frame number has 17 characters. It stands on the registration and on the frame.',
  '2、首次绑定后将激活车联网服务。': '2. The first binding starts the connected service.',
  '3、一台车同一时间只能绑定一个账号。': '3. A vehicle belongs to one account at a time.',
  解绑说明: 'About unbinding',
  '1、解绑后将无法查看该车的位置、行程和报警。': '1. You no longer see its position, trips and alarms.',
  '2、手机钥匙会立即失效，请确认您带着实体钥匙。':
    '2. Your phone stops being its key at once. Make sure that you have the real one.',
  '3、车联网服务的剩余时长保留在车辆上，重新绑定后继续有效。':
    '3. What is left of its connected service stays with the vehicle.',
  骑行报告服务说明: 'About ride reports',
  '骑行报告根据您的行程数据生成，仅您本人可见，除非您主动分享。':
    'A ride report is made from your trips. Nobody else sees it unless you share it.',
}
