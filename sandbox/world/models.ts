export interface Colour {
  name: string
  /** The picture's name, in `outside/pictures.ts`. */
  paint: string
}

export interface Model {
  modelId: string
  /** Maker, name and size: pages show the second and the third word. */
  modelName: string
  /** The series that it belongs to. */
  series: string
  colours: Colour[]
  /** In yuan, for its cheapest configuration. */
  price: number
  /** The tank's size in litres, and kilometres per litre. */
  tank: number
  reach: number
  /** What the model can do, as 0/1 flags. */
  features: Record<string, number>
}

const red: Colour = { name: '烈焰红', paint: 'red' }
const blue: Colour = { name: '冰川蓝', paint: 'blue' }
const green: Colour = { name: '森野绿', paint: 'green' }
const black: Colour = { name: '曜石黑', paint: 'black' }
const white: Colour = { name: '珍珠白', paint: 'white' }
const orange: Colour = { name: '落日橙', paint: 'orange' }

const everything = {
  bluetAutomaticSwitchLock: 1,
  bluetFindCar: 1,
  unlock4g: 1,
  flashLightAndHonk: 1,
  projectionNavigation: 1,
  remoteSwitchLock: 1,
  openFuelTank: 0,
  openSeatCushion: 0,
  remoteLight: 1,
  noviceMode: 1,
  ejectionTime: 1,
  maxDipAngle: 1,
  maxBreakpressure: 1,
  avgOilCost: 1,
  remainingMaintenanceMileage: 1,
}

export const models: Model[] = [
  {
    modelId: '5001',
    modelName: '岚峰 追风 500',
    series: '街车',
    colours: [red, black, white],
    price: 32_800,
    tank: 15,
    reach: 20,
    features: everything,
  },
  {
    modelId: '4501',
    modelName: '岚峰 巡山 450',
    series: '拉力',
    colours: [blue, green, white],
    price: 29_980,
    tank: 18,
    reach: 24,
    features: { ...everything, ejectionTime: 0 },
  },
  {
    modelId: '8001',
    modelName: '岚峰 疾影 800',
    series: '仿赛',
    colours: [black, red, orange],
    price: 56_800,
    tank: 17,
    reach: 16,
    features: { ...everything, openSeatCushion: 1 },
  },
  {
    modelId: '3001',
    modelName: '岚峰 追风 300',
    series: '街车',
    colours: [orange, blue, black],
    price: 17_980,
    tank: 13,
    reach: 28,
    features: { ...everything, projectionNavigation: 0, ejectionTime: 0 },
  },
  {
    modelId: '1501',
    modelName: '岚峰 轻羽 150',
    series: '踏板',
    colours: [white, green, orange],
    price: 13_980,
    tank: 8,
    reach: 42,
    features: { bluetFindCar: 1, flashLightAndHonk: 1, remoteLight: 1 },
  },
]

/** Also by the id of one of its configurations, such as "5001-touring". */
export function model(modelId: unknown): Model | undefined {
  return models.find((entry) => entry.modelId === String(modelId).split('-')[0])
}
