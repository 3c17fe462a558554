/*
 * Feeds the rider's position into the shared store and offers it to a page together with heading
 * and permission state. Showing the page starts the work; hiding or unloading it stops the
 * sensors. In watching mode a pair of timers alternates between listening and resting, otherwise
 * the position is fetched once per show and on pull-down.
 */
import { storeToRefs } from 'pinia'
import { ref } from 'vue'
import { permissions, type Position, watchCompass, watchPosition } from '@/kit/devices'
import { failureText } from '@/kit/failure'
import { onHide, onPullDownRefresh, onShow, onUnload } from '@/kit/pages'
import { UserUtil } from '@/phone/core/http'
import { usePositionStore } from '@/phone/store/position'

/** A position is sampled for a moment, then the receiver rests. */
const SAMPLE = 1500
/**
 * Together with the sample this makes a cycle of 3500 ms: listening from 0 to 1500, then again
 * from 3500.
 */
const REST = 2000

/** Keeps the rider's position, and in watching mode the compass heading, current while the page is shown. */
export function useUserLocation({ isWatchPosition = false } = {}) {
  const rider = usePositionStore()
  const { userLocation, userLocationLnglatStr } = storeToRefs(rider)
  /** Degrees from north. */
  const userDirection = ref(0)
  /** The rider has refused to be located. */
  const isLocationDenied = ref(false)

  // Does nothing at first, so stopping works before any watch has begun.
  let endWatch = () => {}
  let endCompass: (() => void) | undefined
  // Holds the timer of the current phase, be it the end of the sample or of the rest, so one
  // `clearTimeout` breaks the cycle at any point.
  let nextStep: ReturnType<typeof setTimeout> | undefined

  function setUserLocation(position: Position): void {
    isLocationDenied.value = false
    rider.setUserLocation({ ...position, lng: position.longitude, lat: position.latitude })
  }

  function onFailure(reason: unknown): void {
    // Set anew at each failure: one with another cause, such as no signal, doesn't count as a
    // refusal.
    isLocationDenied.value = permissions.isUserDenied('location')
    console.warn('No position:', failureText(reason))
  }

  function startLocationUpdate(): void {
    // Ends a cycle that may still run, so that two never overlap. After a rest `endWatch` is
    // called here a second time for the same watch.
    stopUpdateLocation()
    endWatch = watchPosition({ type: 'gcj02', highAccuracy: true }, setUserLocation, onFailure)
    nextStep = setTimeout(() => {
      endWatch()
      nextStep = setTimeout(startLocationUpdate, REST)
    }, SAMPLE)
  }

  function stopUpdateLocation(): void {
    clearTimeout(nextStep)
    endWatch()
  }

  function onCompassChange(heading: number): void {
    userDirection.value = heading
  }

  function startWatchOrientation(): void {
    // Starts the compass only when none is running, so a repeated show doesn't add a second watch.
    endCompass ??= watchCompass(onCompassChange)
  }

  function stopWatchOrientation(): void {
    endCompass?.()
    // Must be cleared, or `??=` would not start the compass at the next show.
    endCompass = undefined
  }

  function stop(): void {
    stopUpdateLocation()
    stopWatchOrientation()
  }

  async function getLocation(): Promise<void> {
    if (!UserUtil.isLogin()) return
    // Failures are handled here, so the promise doesn't reject and `onShow` can ignore it.
    await rider.getUserLocation().then(() => (isLocationDenied.value = false), onFailure)
  }

  /** The phone asks once more; when it no longer does, only its settings help. */
  async function allowLocation(): Promise<void> {
    if (permissions.isDeniedForGood('location')) return permissions.gotoAppPermissionSetting()
    await rider.getUserLocation({ clear: true }).then(() => (isLocationDenied.value = false), onFailure)
  }

  onShow(() => {
    if (!isWatchPosition) return void getLocation()
    startLocationUpdate()
    startWatchOrientation()
  })
  onHide(stop)
  onUnload(stop)
  // In watching mode the samples already refresh the position, so pulling down is left alone.
  if (!isWatchPosition) onPullDownRefresh(getLocation)

  return { userLocation, userLocationLnglatStr, userDirection, isLocationDenied, allowLocation, getLocation }
}
