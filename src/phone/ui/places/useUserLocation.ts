import { storeToRefs } from 'pinia'
import { ref } from 'vue'
import { asRecord } from '@/kit/data'
import { permissions, type Position, watchCompass, watchPosition } from '@/kit/devices'
import { failureText } from '@/kit/failure'
import { onHide, onPullDownRefresh, onShow, onUnload } from '@/kit/pages'
import { showFailure, useAction } from '@/kit/state'
import { UserUtil } from '@/phone/core/http'
import { usePositionStore } from '@/phone/store/position'

/** The position is sampled briefly, then the receiver pauses. */
const SAMPLE_MS = 1500
const PAUSE_MS = 2000
/** The code of a position that the browser refuses, whatever the app's own permission says. */
const PERMISSION_DENIED = 1

/** Keeps the rider's position, and in watching mode the compass heading, current while the page is shown. */
export function useUserLocation({ isWatchPosition = false } = {}) {
  const rider = usePositionStore()
  const { userLocation, userLocationLnglatStr } = storeToRefs(rider)
  /** Degrees from north; undefined without a compass. */
  const userDirection = ref<number>()
  /** The rider denied the location permission. */
  const isLocationDenied = ref(false)

  let endWatch = () => {}
  let endCompass: (() => void) | undefined
  let nextStep: ReturnType<typeof setTimeout> | undefined

  function setUserLocation(position: Position): void {
    isLocationDenied.value = false
    rider.setUserLocation({ ...position, lng: position.longitude, lat: position.latitude })
  }

  function onFailure(reason: unknown): void {
    isLocationDenied.value =
      permissions.isUserDenied('location') || asRecord(reason).code === PERMISSION_DENIED
    console.warn('No position:', failureText(reason))
  }

  const getLocation = useAction(
    async () => {
      if (!UserUtil.isLogin()) return
      await rider.getUserLocation()
      isLocationDenied.value = false
    },
    { onFailure },
  )

  function startLocationUpdate(): void {
    stopUpdateLocation()
    // The first position can take longer than a sample.
    if (!userLocation.value) void getLocation()
    endWatch = watchPosition({ type: 'gcj02', highAccuracy: true }, setUserLocation, onFailure)
    nextStep = setTimeout(() => {
      endWatch()
      nextStep = setTimeout(startLocationUpdate, PAUSE_MS)
    }, SAMPLE_MS)
  }

  function stopUpdateLocation(): void {
    clearTimeout(nextStep)
    endWatch()
  }

  function onCompassChange(heading: number): void {
    userDirection.value = heading
  }

  function startWatchOrientation(): void {
    endCompass ??= watchCompass(onCompassChange)
  }

  function stopWatchOrientation(): void {
    endCompass?.()
    endCompass = undefined
  }

  function stop(): void {
    stopUpdateLocation()
    stopWatchOrientation()
  }

  /** Requests the permission again, or opens the settings when it is blocked. */
  async function allowLocation(): Promise<void> {
    if (permissions.isDeniedForGood('location')) return permissions.gotoAppPermissionSetting()
    try {
      await rider.getUserLocation({ clear: true })
      isLocationDenied.value = false
    } catch (reason) {
      onFailure(reason)
      showFailure(reason)
    }
  }

  onShow(() => {
    if (!isWatchPosition) return void getLocation()
    startLocationUpdate()
    startWatchOrientation()
  })
  onHide(stop)
  onUnload(stop)
  if (!isWatchPosition) onPullDownRefresh(getLocation)

  return { userLocation, userLocationLnglatStr, userDirection, isLocationDenied, allowLocation, getLocation }
}
