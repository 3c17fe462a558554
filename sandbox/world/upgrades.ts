/*
 * Lists the parts of a vehicle with their firmware and lets an offered upgrade be started. Only
 * the starts are stored: status, progress and version are worked out from the world's clock at
 * each call of of, so no timer runs and moving the clock moves the upgrade.
 */
import { MINUTE, SECOND } from './time'
import type { Vehicle } from './vehicles'
import { part, type World } from './world'

const STATUS = { offered: 1, running: 3, done: 5, failed: 6 }
const TAKES = MINUTE

interface Part {
  partsName: string
  version: string
  newVersion?: string
  remark?: string
}

/** Firmware of a vehicle's parts, and the upgrades that are offered. */
class Upgrades {
  /**
   * By task id, the latest start last. Earlier entries are failed tries and count as retries.
   */
  private readonly started = new Map<string, { time: number; fails: boolean }[]>()
  /** Set by a situation: the next upgrade ends in a failure. */
  failing = false

  constructor(private readonly world: World) {}

  of(vehicle: Vehicle) {
    return parts(vehicle).map((entry, index) => {
      if (!entry.newVersion) return { ...entry, taskId: '', taskStatus: 0 }
      const taskId = `${vehicle.terminalId}${index}`
      const starts = this.started.get(taskId) ?? []
      // Without a start this is minus infinity, which makes the progress 0.
      const passed = this.world.now - (starts.at(-1)?.time ?? Infinity)
      const progress = Math.max(0, Math.min(100, Math.round((passed / TAKES) * 100)))
      const failed = starts.at(-1)?.fails && passed > 20 * SECOND
      // Failure is tested first, so a start that fails never turns into done. A good one is at 50%
      // after 30 seconds and shows the new version after a minute.
      const ended = failed ? STATUS.failed : passed >= TAKES ? STATUS.done : STATUS.running
      return {
        ...entry,
        taskId,
        taskStatus: starts.length ? ended : STATUS.offered,
        version: ended === STATUS.done ? entry.newVersion : entry.version,
        expectTimeMin: 12,
        retryTimes: Math.max(0, starts.length - 1),
        progress,
        failureReason: failed ? '车辆网络中断，请移至信号良好的区域后重试' : '',
      }
    })
  }

  /** False unless the upgrade is offered or has failed. */
  start(vehicle: Vehicle, taskId: string): boolean {
    const status = this.of(vehicle).find((entry) => entry.taskId === taskId)?.taskStatus
    if (status !== STATUS.offered && status !== STATUS.failed) return false
    this.started.set(taskId, [
      ...(this.started.get(taskId) ?? []),
      { time: this.world.now, fails: this.failing },
    ])
    // Used up by one start, so the next try can succeed.
    this.failing = false
    return true
  }
}

function parts({ model }: Vehicle): Part[] {
  // The last word of the model's name goes into each version: a name ending in 500 gives
  // IC500.2.1.23.
  const size = model.modelName.split(' ').at(-1)
  return [
    {
      partsName: '智能仪表',
      version: `IC${size}.2.1.23`,
      newVersion: `IC${size}.2.1.25`,
      remark: '1、新增骑行数据卡片\n2、优化导航投屏的清晰度\n3、修复低温下偶发的亮度异常',
    },
    { partsName: 'T-Box', version: `TB${size}.1.8.06` },
    { partsName: '蓝牙钥匙模块', version: `BK${size}.1.2.11` },
  ]
}

export const upgrades = part((world) => new Upgrades(world))
