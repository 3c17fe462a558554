/*
 * Walks a rider through overview, preparation, conditions and notices, one call of next at a time,
 * and then sends the start. Each call notes the current vehicle first, and the flow moves on to a
 * loaded step only while that vehicle stays current. Conditions are loaded again on leaving their
 * step and once more right before the start, since they can change while the rider reads. After a
 * start, onStarted runs and the flow returns to its overview, unless the vehicle has changed
 * meanwhile.
 */
import { computed, onScopeDispose, reactive, ref } from 'vue'
import { useCountdown } from '@/kit/countdown'
import { Cancelled } from '@/kit/failure'
import { confirm, toast } from '@/kit/feedback'
import { showFailure, useAction } from '@/kit/state'
import { t } from '@/kit/text'
import type { OtaTask } from '@/phone/core/vehicleRecords'
import { currentVehicleIds, isCurrentVehicle, requireSameVehicle } from '@/phone/store/useVehicleRecord'
import { getConditions, getReminders, startTask } from './api'
import { DEFAULT_DURATION_MIN, type OtaConditionItem } from './model'

const READING_SECONDS = 10

/** Leads the rider from an offered upgrade through its checks and notices to the start. */
export function useStartFlow(task: () => OtaTask | undefined, onStarted: () => void) {
  const step = ref<'overview' | 'preparation' | 'conditions' | 'notices'>('overview')
  const conditions = ref<OtaConditionItem[]>([])
  const reminders = ref<string[]>([])
  const noticeChecked = ref(false)
  const countdown = useCountdown(READING_SECONDS)

  /** The vehicle that the current step began with. */
  let car = currentVehicleIds()
  let hasLeft = false
  // An estimate of 0 counts as missing and gives 30 minutes, just like an undefined one.
  const minutes = computed(() => task()?.expectTimeMin || DEFAULT_DURATION_MIN)
  const checkList = computed<OtaConditionItem[]>(() => [
    { tip: t('app.otaTip8'), desc: t('app.otaTip9', { min: minutes.value }), flag: true },
    ...conditions.value,
  ])
  // The first notice is fixed, so two reminders are numbered 2 and 3.
  const noticeList = computed(() => [
    t('app.otaTip11', { n: 1, min: minutes.value }),
    ...reminders.value.map((text, index) => t('app.list.number', { n: index + 2, text })),
  ])

  /** Rejects when they can't be loaded: unknown conditions are not met ones. */
  async function loadConditions(): Promise<void> {
    conditions.value = await getConditions(car.carVin)
  }

  async function areConditionsMet(): Promise<boolean> {
    await loadConditions()
    // Going back from a slow check means not upgrading.
    if (hasLeft) throw new Cancelled()
    const unmet = conditions.value.filter(({ flag }) => !flag)
    if (!unmet.length) return true
    await confirm({
      title: t('app.ota11'),
      // A condition is worded as if it were met.
      content: unmet.map(({ tip }) => t('upgrades.unmet', { tip })).join('\n'),
      cancelText: t('app.ota12'),
      confirmText: t('app.ota13'),
    })
    // Refreshes the list after the dialog. The result stays false even if all conditions are met
    // by now, so the rider has to tap again.
    await loadConditions()
    return false
  }

  async function toConditions(): Promise<void> {
    // A failure is only shown here, as the step may open without the list: areConditionsMet loads
    // it again and rejects before anything starts.
    await loadConditions().catch(showFailure)
    requireSameVehicle(car)
    step.value = 'conditions'
  }

  async function toNotices(): Promise<void> {
    if (!(await areConditionsMet())) return
    await getReminders(car.carVin).then((texts) => (reminders.value = texts), showFailure)
    requireSameVehicle(car)
    step.value = 'notices'
    countdown.start()
  }

  async function onUpgrade(): Promise<void> {
    if (!noticeChecked.value) return toast(t('app.ota18'))
    if (!(await areConditionsMet())) return
    requireSameVehicle(car)
    const message = await startTask(car.carVin, task()?.taskId)
    if (message) toast(message)
    // The start was sent for the earlier vehicle, but onStarted would now act on the task of
    // another one.
    if (!isCurrentVehicle(car)) return
    onStarted()
    reset()
  }

  const next = useAction(async () => {
    car = currentVehicleIds()
    if (step.value === 'overview') step.value = 'preparation'
    else await { preparation: toConditions, conditions: toNotices, notices: onUpgrade }[step.value]()
  })

  function reset(): void {
    step.value = 'overview'
    noticeChecked.value = false
    // The next start may be another vehicle's.
    conditions.value = reminders.value = []
  }

  // A check can outlast the page; areConditionsMet reads this once its request is through.
  onScopeDispose(() => (hasLeft = true))

  return reactive({
    step,
    minutes,
    checkList,
    noticeList,
    noticeChecked,
    noticeCountdownS: countdown.left,
    next,
    reset,
  })
}

export type StartFlow = ReturnType<typeof useStartFlow>
