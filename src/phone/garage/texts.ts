/*
 * Registers the garage's texts when it is imported, each key with its Chinese and then its English
 * wording. A placeholder such as {km} has to stand in both. maintenanceState also compares the
 * back-end's text with garage.dueSoon, garage.due and garage.notDue, so rewording one of these can
 * leave a state unrecognised.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'garage.empty': ['车库还是空的', 'Your garage is empty'],
  'garage.emptyNote': [
    '绑定爱车，随时查看它的位置和状态。',
    'Add your vehicle to check its location and status anytime.',
  ],
  'garage.switched': ['切换成功', 'Switched'],
  'garage.vehicleInfo': ['车辆信息', 'Vehicle information'],
  'garage.model': ['车型', 'Model'],
  'garage.colour': ['颜色', 'Color'],
  'app.unbind': ['解除绑定', 'Remove vehicle'],

  'garage.scan': ['扫描车架号', 'Scan the VIN'],
  'garage.bound': ['绑定成功', 'Vehicle added'],

  'garage.validUntil': ['有效期至 {date}', 'Until {date}'],
  'garage.maintenance': ['保养信息', 'Maintenance'],
  'garage.remaining': ['剩余 {km} km', '{km} km left'],
  'garage.dueSoon': ['即将到期', 'Due soon'],
  'garage.due': ['已到期', 'Due'],
  'garage.notDue': ['未到期', 'Not yet due'],
  'garage.noMaintenance': ['暂无保养项目', 'No maintenance scheduled'],
  'garage.totalMileage': ['总里程', 'Total distance'],
  'garage.totalTime': ['总行驶时长', 'Total riding time'],
})
