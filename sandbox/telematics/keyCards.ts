/*
 * Lists, adds, renames and removes the key cards of a rider's vehicles. The cards live in one Map
 * for the world, keyed by card id and filled from the vehicles at first. Requests about a card go
 * through ownCard, those about a vehicle through ownVehicle. Remote tasks come in twice: a running
 * reader switch marks physical cards as syncing, and removing a wallet card sends the vehicle a
 * task.
 */
import { asNumber, asText } from '@/kit/data'
import { answers, refuse, type RiderCall, type Situations } from '../frame'
import { isRunning, remoteTasks } from '../world/tasks'
import { type Vehicle, vehicles } from '../world/vehicles'
import { part } from '../world/world'
import { ownVehicle } from './vehicles'

const KEY_TYPE = { physical: 1, wallet: 3 }

/**
 * Holds the vehicle itself rather than its id, so a card's owner follows the vehicle's bindUserId.
 * The listing leaves the vehicle out of its answer.
 */
interface KeyCard {
  id: string
  vehicle: Vehicle
  keyName: string
  keyType: number
  cardUid: string
}

/** Every vehicle is delivered with two cards. */
const cards = part((world) => {
  const random = world.random('key cards')
  const delivered = vehicles(world).all.flatMap((vehicle) =>
    ['随车主卡', '备用卡'].map((keyName): KeyCard => {
      const cardUid = random.digits(8)
      return { id: `k${cardUid}`, vehicle, keyName, keyType: KEY_TYPE.physical, cardUid }
    }),
  )
  return new Map(delivered.map((card) => [card.id, card]))
})

function ownCard({ world, rider, data }: RiderCall): KeyCard {
  const card = cards(world).get(asText(data.id))
  // An unknown card and one on another rider's vehicle give the same error.
  return card?.vehicle.bindUserId === rider.userId ? card : refuse(500, '钥匙不存在')
}

function nameOf({ data }: RiderCall): string {
  const name = asText(data.keyName)
  // The length counts UTF-16 units, so an emoji takes up two or more of the ten.
  return name && name.length <= 10 ? name : refuse(500, '钥匙名称为 1 至 10 个字')
}

export default answers({
  'POST /openApi/nfcKey/queryListByTerId'(call) {
    const vehicle = ownVehicle(call, call.data.terminalId)
    const readerSwitch = remoteTasks(call.world).last(vehicle, 'REMOTE_NFC_CARD_UID_SWITCH')
    const isSwitching = readerSwitch !== undefined && isRunning(remoteTasks(call.world).state(readerSwitch))
    return [...cards(call.world).values()]
      .filter((card) => card.vehicle === vehicle)
      .map(({ vehicle: _, ...card }) => ({
        ...card,
        taskParamCodeStr: isSwitching && card.keyType === KEY_TYPE.physical ? '正在同步到车辆' : '',
      }))
  },
  'POST /openApi/nfcKey/app/v1/addKey'(call) {
    const vehicle = ownVehicle(call, call.data.terminalId)
    const cardUid = asText(call.data.cardUid) || refuse(500, '钥匙不存在')
    // The terminal is part of the id, so the same card uid can be added to two vehicles. Adding it
    // again to one vehicle replaces the earlier entry.
    const id = `k${vehicle.terminalId}${cardUid}`
    cards(call.world).set(id, {
      id,
      vehicle,
      keyName: nameOf(call),
      keyType: asNumber(call.data.keyType),
      cardUid,
    })
  },
  'POST /openApi/nfcKey/updateKeyName'(call) {
    ownCard(call).keyName = nameOf(call)
  },
  'POST /openApi/nfcKey/app/v1/invalidateKey'(call) {
    // The uid is read before the card is deleted, as the task for a wallet card still needs it. A
    // physical card is just dropped from the Map.
    const { id, vehicle, keyType, cardUid } = ownCard(call)
    const code = 'REMOTE_NFC_VIR_CARD_UID_DEL'
    cards(call.world).delete(id)
    if (keyType === KEY_TYPE.wallet) remoteTasks(call.world).send(vehicle, code, { [code]: cardUid })
  },
})

export const situations: Situations = {
  'no key cards': (world) => cards(world).clear(),
}
