import { expect, it } from 'vitest'
import { offeredUpgrades, readCarBaseInfo, readCarDetailInfo, readCarRealTimeData } from './vehicleRecords'

it('takes numbers as texts and texts as numbers, leaves out the unusable and keeps the unknown', () => {
  expect(
    readCarRealTimeData({ carUuid: 7, lgTag: '120.5', ltTag: 'none', gpsDataTimeTag: null, mood: 1 }),
  ).toEqual({
    carUuid: '7',
    lgTag: 120.5,
    mood: 1,
  })
  expect(readCarDetailInfo({ vibrationAlarmPush: '1', battervAlarmPush: 0, maintainInfos: [1, {}] })).toEqual(
    {
      vibrationAlarmPush: true,
      battervAlarmPush: false,
      maintainInfos: [{}],
    },
  )
  expect(readCarBaseInfo('broken')).toEqual({})
})

const PICTURE = 'https://web/a.png?resize,w_400'

it.each([[PICTURE], [[PICTURE, 'https://web/b.png']], [`["${PICTURE}"]`], [`${PICTURE},https://web/b.png`]])(
  'takes the first picture of %j',
  (carAppearanceUrls) => {
    expect(readCarBaseInfo({ carAppearanceUrls })).toEqual({ carAppearanceUrls: PICTURE })
  },
)

it('drops what a terminal sends in place of a reading', () => {
  expect(readCarRealTimeData({ batteryVoltageTag: 'null', totalGridNumTag: 65535 })).toEqual({})
})

it('offers the upgrades that neither ended nor were skipped', () => {
  const tasks = [
    { taskId: 'waiting', taskStatus: 1 },
    { taskId: 'running', taskStatus: 3 },
    { taskId: 'failed', taskStatus: 6 },
    { taskId: 'skipped', taskStatus: 1 },
    { taskId: '', partsName: 'T-Box' },
  ]
  expect(offeredUpgrades(tasks, { skipped: true }).map(({ taskId }) => taskId)).toEqual([
    'waiting',
    'running',
  ])
})
