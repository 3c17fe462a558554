/*
 * Registers the texts for alarms and geofences as a side effect of being imported.
 */
import { addTexts } from '@/kit/text'

// Each key has its Chinese text first and its English one second. `descriptionOf` looks up the
// vibration, entered and left texts by key, so those keys must change together with its table.
// Placeholders such as `{label}` need the same name in both languages.
addTexts({
  'alarms.none': ['没有报警消息', 'No alarms'],
  'alarms.noneNote': [
    '爱车一切安好，有情况会第一时间告诉你。',
    "All is well. We'll let you know if anything happens.",
  ],
  'alarms.vibration': [
    '车辆发生震动或被触碰，请及时查看。',
    'Your vehicle was shaken or touched. Check on it.',
  ],
  'alarms.entered': [
    '车辆已驶入设定范围，请注意行驶安全。',
    'Your vehicle entered the geofence. Ride safely.',
  ],
  'alarms.left': ['车辆已驶出设定范围，请注意行驶安全。', 'Your vehicle left the geofence. Ride safely.'],
  'alarms.navigate': ['导航到报警地点', 'Navigate to the alarm location'],
  'alarms.showOnMap': ['查看位置', 'Show on map'],
  'alarms.all': ['查看车辆消息', 'See all alarms'],
  'alarms.labelled': ['{label}：{value}', '{label}: {value}'],

  'fence.enable': ['开启电子围栏', 'Geofence'],
  'fence.onVehicle': ['以爱车为中心', 'Center on the vehicle'],
  'fence.onRider': ['以我为中心', 'Center on me'],
  'fence.hint': ['点按地图可移动围栏中心', 'Tap the map to move the center'],
})
