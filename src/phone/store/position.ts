/*
 * Holds the last position in memory and offers it as text. getUserLocation asks the device and
 * passes the answer on to setUserLocation, which other code can also call with a position of its
 * own; the text follows both.
 */
import { defineStore } from 'pinia'
import { computed, shallowRef } from 'vue'
import { getPosition, permissions, type Position } from '@/kit/devices'
import { systemInfo } from '@/kit/system'

/** In gcj02. */
interface UserLocation extends Partial<Position> {
  lng: number
  lat: number
}

/** The rider's last known position. */
export const usePositionStore = defineStore('position', () => {
  const userLocation = shallowRef<UserLocation>()
  const userLocationLnglatStr = computed(() => {
    const position = userLocation.value
    // Longitude comes first: lng 120.5 and lat 30.2 give "120.5,30.2". Without a position the text
    // is empty.
    return position ? `${position.lng},${position.lat}` : ''
  })

  function setUserLocation(position: UserLocation): void {
    userLocation.value = position
  }

  /** With `clear`, an earlier refusal is forgotten, so that the system prompts again. */
  async function getUserLocation({ clear = false } = {}): Promise<Position> {
    if (clear && systemInfo().os === 'android' && permissions.isUserDenied('location')) {
      permissions.removeUserAuthorized('location')
    }
    // If this rejects, the caller gets the error and the earlier position stays.
    const position = await getPosition({ type: 'gcj02' })
    setUserLocation({ lng: position.longitude, lat: position.latitude })
    return position
  }

  return { userLocation, userLocationLnglatStr, setUserLocation, getUserLocation }
})
