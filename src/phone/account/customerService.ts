import { asText, type DataRecord } from '@/kit/data'
import { pageUrl } from '@/kit/pageUrl'
import { withTimeout } from '@/kit/timeout'
import { ENV, UserUtil } from '@/phone/core/http'
import { settings } from '@/phone/core/settings'
import { getCars, getRealTimeData } from './api'

/** The chat service's ids for our custom customer fields. */
const FIELDS = {
  prod: {
    vins: 'text_k1az_1774080028487',
    engines: 'text_e001_1774140566551',
    mileages: 'text_kzdv_1787640205254',
  },
  test: {
    vins: 'text_2o8l_1787639734055',
    engines: 'text_27ot_1787639806542',
    mileages: 'text_tgry_1787639788310',
  },
}

/** The chat doesn't wait longer for either of the facts about the vehicles. */
const FACTS_LIMIT_MS = 1500

/** Joins one field of all vehicles: "VIN+VIN". */
function joinCarField(cars: DataRecord[], pick: (car: DataRecord) => unknown): string {
  return cars
    .map((car) => asText(pick(car)))
    .filter((text) => text.trim())
    .join('+')
}

/** The chat's web address, with the rider and their vehicles in its query. */
export async function buildCustomerServiceUrl(currentCar: DataRecord): Promise<string> {
  const isProd = ENV === 'prod'
  const fields = isProd ? FIELDS.prod : FIELDS.test
  const user = UserUtil.get()
  // Undefined, so that the JSON leaves an empty name out.
  const name = user?.nickName || undefined

  const cars = await withTimeout(getCars(user?.userId ?? ''), FACTS_LIMIT_MS).catch(() =>
    currentCar.carVin ? [currentCar] : [],
  )
  const mileages = await getMileages(cars)
  const about = {
    [fields.vins]: joinCarField(cars, (car) => car.carVin),
    carModels: joinCarField(cars, (car) => car.carModelNameReal || car.carModelName),
    [fields.engines]: joinCarField(cars, (car) => car.engineModelNo || car.engineNo),
    [fields.mileages]: joinCarField(
      cars,
      (car) =>
        mileages.get(asText(car.carVin)) ?? car.relTotalMileageTag ?? car.relTotalMileage ?? car.totalMileage,
    ),
  }
  const known = Object.entries(about).filter(([, text]) => text)

  return pageUrl(settings.chatPage, {
    channelId: isProd ? settings.chatChannel : settings.chatChannelTest,
    imUrlTitle: '',
    imFromUrl: '',
    userParams: JSON.stringify({ visitorName: name, visitorId: user?.userId, createCustomer: true }),
    otherParams: JSON.stringify({
      customerName: name,
      userPhone: user?.telephone || undefined,
      ...Object.fromEntries(known),
    }),
  })
}

/** Live mileage by VIN; the figures in the vehicle list are older. */
async function getMileages(cars: DataRecord[]): Promise<Map<string, unknown>> {
  const vins = cars.map((car) => asText(car.carVin)).filter(Boolean)
  const rows = vins.length ? await withTimeout(getRealTimeData(vins), FACTS_LIMIT_MS).catch(() => []) : []
  return new Map(
    rows.map((row) => [
      asText(row.carVin),
      row.relTotalMileageTag ?? row.totalMileage ?? row.subRouteMileage ?? '',
    ]),
  )
}
