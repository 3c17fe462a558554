/*
 * Joins the state of the vehicle, its unread alarms and its upgrades into one reactive object for
 * the grid. The caller supplies the actions, so this code only decides between them and the
 * routes.
 */
import { computed, reactive } from 'vue'
import { open } from '@/phone/core/routes'
import { useUnreadStore } from '@/phone/store/unread'
import { useOta } from '@/phone/store/useOta'
import { useVehicleStore } from '@/phone/store/vehicle'
import { jumpPage } from '@/phone/ui/vehicle/guards'
import { functionsOf, type VehicleFunction } from './functions'

type Actions = Record<NonNullable<VehicleFunction['action']>, () => Promise<void>>

/** The tab's grid: what the vehicle offers, and what follows when the rider chooses it. */
export function useFunctions(actions: Actions) {
  const vehicle = useVehicleStore()
  const unread = useUnreadStore()
  const upgrades = useOta()

  // An action wins over a route. A route opens directly if isOpen is set and goes through jumpPage
  // otherwise; with neither, nothing happens.
  function choose({ route, action, isOpen }: VehicleFunction): void {
    if (action) void actions[action]()
    else if (route && isOpen) void open(route)
    else if (route) jumpPage(route)
  }

  return reactive({
    functions: computed(() => functionsOf(vehicle.carModalConfig)),
    badges: computed(() => ({ alarms: unread.messageNum, upgrades: upgrades.otaData.length })),
    choose,
  })
}
