/** [name, picture, price, price before, sold, sentence] */
type Product = [string, string, number, number, number, string]

const list: Product[] = [
  ['碳纤维半盔', 'rescue-workers-helmet', 699, 899, 1208, '轻量化通勤款，3C 认证，L 码仅 980 克。'],
  ['四季骑行手套', 'gloves', 168, 198, 2311, '山羊皮掌心，食指可触屏。'],
  ['网眼骑行服', 't-shirt', 459, 559, 640, '五处护具，夏天也愿意穿。'],
  ['骑行腰包', 'clutch-bag', 79, 99, 1533, '刚好放下钱、钥匙和手机。'],
  ['反光背心', 'safety-vest', 39, 49, 4020, '一百五十米外看得见。'],
  ['低座垫', 'seat', 320, 360, 211, '比原装低两公分，原孔位安装。'],
  ['铝合金三箱', 'toolbox', 1899, 2299, 326, '两侧各 32 升，尾箱 45 升，防水。'],
  ['发动机护杠', 'shield', 460, 520, 705, '追风、巡山系列通用，含安装螺丝。'],
  ['加高风挡', 'window', 199, 239, 398, '高八公分，高速不灌风。'],
  ['链条清洁套装', 'soap', 59, 79, 2846, '清洗剂、三面刷、链条油各一。'],
  ['数显胎压笔', 'thermometer', 45, 59, 3107, '误差 0.05，背光屏。'],
  ['防水驮包 40 升', 'backpack', 289, 329, 917, '卷口设计，暴雨两小时不进水。'],
  ['骑行雨衣', 'umbrella-with-rain-drops', 129, 159, 1760, '分体，荧光黄，腰部加高。'],
  ['头灯', 'flashlight', 69, 89, 802, '露营修车都用得上，续航 12 小时。'],
  ['保温壶', 'teapot', 109, 129, 1204, '早上的姜茶，中午还是烫的。'],
  ['透气车衣', 'tent', 139, 169, 1422, '防晒防尘，底部有固定带。'],
]

export interface Goods {
  id: number
  store_name: string
  picture: string
  price: string
  ot_price: string
  sales: number
  info: string
}

export const goods: Goods[] = list.map(([store_name, picture, price, before, sales, info], place) => ({
  id: 1001 + place,
  store_name,
  picture,
  price: price.toFixed(2),
  ot_price: before.toFixed(2),
  sales,
  info,
}))

/** [name, kind, picture, price, subscribers, category, chapters]: 0 in issues, 1 article, 2 audio, 3 video. */
type Course = [string, number, string, number, number, string, number]

const courses: Course[] = [
  ['从零开始的山路课', 0, 'ridge', 99, 862, '骑行技术', 16],
  ['周末修车铺：十二个动手项目', 0, 'garage', 129, 1340, '保养维修', 12],
  ['雨天骑行安全手册', 1, 'rain', 0, 5210, '骑行技术', 1],
  ['第一次长途摩旅，从计划到出发', 1, 'grassland', 19, 977, '摩旅', 1],
  ['路上听：二十个车友的故事', 2, 'dusk', 29, 1605, '故事', 20],
  ['手机拍车入门', 3, 'still:camera', 39, 724, '摄影', 8],
  ['慢速绕桩，三天练会', 3, 'noon', 0, 3981, '骑行技术', 3],
  ['高原骑行：身体与车的准备', 0, 'snow', 59, 433, '摩旅', 6],
]

export interface Column {
  id: number
  type: number
  store_name: string
  picture: string
  price: string
  is_free: number
  sales: number
  cate_name: string
  product_count: number
}

export const columns: Column[] = courses.map(
  ([store_name, type, picture, price, sales, cate_name, product_count], place) => ({
    id: 501 + place,
    type,
    store_name,
    picture: `scene-${picture}-${place + 70}`,
    price: price.toFixed(2),
    is_free: price ? 0 : 1,
    sales,
    cate_name,
    product_count,
  }),
)
