import { addTexts } from '@/kit/text'

/** Firmware upgrades. */
addTexts({
  'upgrades.instrument': ['仪表升级', 'Display update'],
  'upgrades.installed': ['当前版本', 'Installed'],
  'upgrades.offered': ['新版本', 'New version'],
  'upgrades.changes': ['更新内容', "What's new"],
  'upgrades.ignore': ['忽略此版本', 'Ignore this version'],
  'upgrades.running': ['正在升级中...', 'Updating...'],
  'upgrades.done': ['升级成功', 'Update complete'],
  'upgrades.failed': ['升级失败', 'The update failed'],
  'upgrades.retries': ['已重试 {n} 次', 'Retries so far: {n}'],
  'upgrades.unmet': ['未满足：{tip}', 'Not yet: {tip}'],
  'upgrades.toHome': ['返回首页', 'Back to my ride'],
  'app.list.number': ['{n}、{text}', '{n}. {text}'],
  'app.ota8': ['开始升级', 'Start update'],
  'app.ota9': ['下一步', 'Next'],
  'app.ota10': ['下次再升级', 'Update later'],
  'app.ota11': ['未满足升级条件', 'Update conditions not met'],
  'app.ota12': ['取消', 'Cancel'],
  'app.ota13': ['已检查无误', 'All checked'],
  'app.ota14': ['升级须知', 'Before you update'],
  'app.ota16': ['请仔细阅读升级须知', 'Read this before you update'],
  'app.ota18': [
    '请先选择我已知晓并同意上述事项',
    'Please confirm that you understand and agree to the above',
  ],
  'app.otaTip1': [
    '1、车辆需 停放在空旷、网络良好 的区域',
    '1. Park the vehicle in the open with a good signal',
  ],
  'app.otaTip2': ['2、请确保钥匙开关 已打开', '2. Make sure the ignition switch is on'],
  'app.otaTip3': ['3、请确保熄火开关 已打开', '3. Set the engine stop switch to RUN'],
  'app.otaTip4': ['4、请确保车辆 电池电量充足', "4. Make sure the vehicle's battery is well charged"],
  'app.otaTip5': ['5、升级过程中 请勿中断或取消', "5. Don't interrupt or cancel the update"],
  'app.otaTip7': [
    '升级可能耗时 {min} 分钟，期间请勿使用车辆。 准备就绪后，点击下方按钮开始升级。',
    "The update may take {min} minutes. Don't use the vehicle until it's done. When you're ready, tap the button below to start.",
  ],
  'app.otaTip10': ['OTA升级条件确认', 'Check before you update'],
  'app.otaTip12': ['该固件无需升级', 'No update needed'],
  'app.otaTipTitle': ['固件升级前请注意：', 'Before you update the firmware:'],
  'app.upgradeBeforeTips': [
    '固件更新前，请确保车辆熄火电池电量充足，并将车辆停放在空旷网络环境良好的地方，更新过程不可中断或取消。',
    "Before you update, turn off the engine, make sure the battery is well charged, and park in the open with a good signal. The update can't be interrupted or canceled.",
  ],
  'app.upgradeState.ignore.btn1': ['暂不忽略', 'Not now'],
  'app.upgradeState.ignore.btn2': ['确定', 'Confirm'],
  'app.upgradeState.ignore.tips': [
    '忽略版本后，将不再展示该升级信息，您确定要忽略吗',
    "You won't be told about this version again. Ignore it?",
  ],
  'app.upgradeState.upgrade.tip1': [
    '您的爱车正在进行固件升级，请在车辆附近耐心等待，',
    "Your vehicle's firmware is being updated. Please wait near the vehicle. ",
  ],
  'app.upgradeState.upgrade.tip2': ['期间请勿启动车辆', 'Do not start the vehicle during this process.'],
  'app.upgradeState.upgrade.tip3': [
    '您现在可以启动车辆，尽情体验全新的驾驶乐趣！',
    'You can start your vehicle now. Enjoy the ride.',
  ],
})
