import { defineTexts } from '@/kit/text'

/** Firmware upgrades. */
export const upgrades = defineTexts({
  'app.appTip32': ['车辆定位', 'Vehicle Localization'],
  'app.list.number': ['{n}、{text}', '{n}.{text}'],
  'app.ota8': ['开始升级', 'Start Update'],
  'app.ota9': ['下一步', 'Next'],
  'app.ota10': ['下次再升级', 'Upgrade Later'],
  'app.ota11': ['未满足升级条件', 'Upgrade Conditions Not Met'],
  'app.ota12': ['取消', 'Cancel'],
  'app.ota13': ['已检查无误', 'Verified'],
  'app.ota14': ['升级须知', 'Update Instructions'],
  'app.ota16': ['请仔细阅读升级须知', 'Review the upgrade instructions'],
  'app.ota18': ['请先选择我已知晓并同意上述事项', 'Please acknowledge and agree to the terms first'],
  'app.otaTip1': [
    '1、车辆需 停放在空旷、网络良好 的区域',
    '1. Park the vehicle in an open area with strong network signal',
  ],
  'app.otaTip2': ['2、请确保钥匙开关 已打开', '2. Ensure the ignition switch is turned ON'],
  'app.otaTip3': ['3、请确保熄火开关 已打开', '3. Ensure the engine cutoff switch is activated'],
  'app.otaTip4': ['4、请确保车辆 电池电量充足', '4. Ensure the vehicle battery is sufficiently charged'],
  'app.otaTip5': ['5、升级过程中 请勿中断或取消', '5. Do NOT interrupt or cancel the upgrade process'],
  'app.otaTip6': [
    '请将车辆停放于空旷且信号良好的区域',
    'Please park the vehicle in an open area with good signal reception',
  ],
  'app.otaTip7': [
    '升级可能耗时 {min} 分钟，期间请勿使用车辆。 准备就绪后，点击下方按钮开始升级。',
    'The update may take {min} minutes. Do not use the vehicle during this process. When ready, click the button below to begin the upgrade.',
  ],
  'app.otaTip10': ['OTA升级条件确认', 'OTA Update Conditions Confirmation'],
  'app.otaTip12': ['该固件无需升级', 'This firmware does not need to be upgraded'],
  'app.otaTipTitle': ['固件升级前请注意：', 'Important notes before firmware upgrade:'],
  'app.unbind': ['解除绑定', 'unbind'],
  'app.upgradeBeforeTips': [
    '固件更新前，请确保车辆熄火电池电量充足，并将车辆停放在空旷网络环境良好的地方，更新过程不可中断或取消。',
    'Before updating the firmware, please ensure that the battery of the vehicle is fully charged when it is turned off, and park the vehicle in an open place with a good network environment. The updating process cannot be interrupted or cancelled.',
  ],
  'app.upgradeState.ignore.btn1': ['暂不忽略', 'Not Now'],
  'app.upgradeState.ignore.btn2': ['确定', 'Confirm'],
  'app.upgradeState.ignore.tips': [
    '忽略版本后，将不再展示该升级信息，您确定要忽略吗',
    'After ignoring this version, the upgrade notification will no longer be displayed. Are you sure you want to ignore it?',
  ],
  'app.upgradeState.upgrade.tip1': [
    '您的爱车正在进行固件升级，请在车辆附近耐心等待，',
    'Your vehicle is currently undergoing a firmware upgrade. Please wait patiently near the vehicle.',
  ],
  'app.upgradeState.upgrade.tip2': ['期间请勿启动车辆', 'Do not start the vehicle during this process.'],
  'app.upgradeState.upgrade.tip3': [
    '您现在可以启动车辆，尽情体验全新的驾驶乐趣！',
    'You may now start the vehicle and enjoy the enhanced driving experience!',
  ],
})
