/** [name, picture, price, price before, sold, sentence] */
type Product = [string, string, number, number, number, string]

/**
 * The order matters, because an id is 1001 plus the place in this list. The draws in `hunts.ts`
 * name goods by such ids, so 1003 means the third row. New rows belong at the end, as one put in
 * between would shift the ids after it. `firstPosts` instead looks goods up by their exact name,
 * and a name without a match leaves the post with no goods.
 */
const list: Product[] = [
  ['碳纤维半盔', 'halfHelmet', 699, 899, 1208, '轻量化通勤款，3C 认证，L 码仅 980 克。'],
  ['四季骑行手套', 'gloves', 168, 198, 2311, '山羊皮掌心，食指可触屏。'],
  ['网眼骑行服', 'jacket', 459, 559, 640, '五处护具，夏天也愿意穿。'],
  ['骑行腰包', 'clutch-bag', 79, 99, 1533, '刚好放下钱、钥匙和手机。'],
  ['反光背心', 'safety-vest', 39, 49, 4020, '一百五十米外看得见。'],
  ['低座垫', 'saddle', 320, 360, 211, '比原装低两公分，原孔位安装。'],
  ['铝合金三箱', 'pannier', 1899, 2299, 326, '两侧各 32 升，尾箱 45 升，防水。'],
  ['发动机护杠', 'crashBar', 460, 520, 705, '追风、巡山系列通用，含安装螺丝。'],
  ['加高风挡', 'windscreen', 199, 239, 398, '高八公分，高速不灌风。'],
  ['链条清洁套装', 'spray', 59, 79, 2846, '清洗剂、三面刷、链条油各一。'],
  ['数显胎压笔', 'gauge', 45, 59, 3107, '误差 0.05，背光屏。'],
  ['防水驮包 40 升', 'backpack', 289, 329, 917, '卷口设计，暴雨两小时不进水。'],
  ['骑行雨衣', 'raincoat', 129, 159, 1760, '分体，荧光黄，腰部加高。'],
  ['头灯', 'flashlight', 69, 89, 802, '露营修车都用得上，续航 12 小时。'],
  ['保温壶', 'flask', 109, 129, 1204, '早上的姜茶，中午还是烫的。'],
  ['透气车衣', 'cover', 139, 169, 1422, '防晒防尘，底部有固定带。'],
  ['双镜片全盔', 'fullHelmet', 1280, 1580, 864, '内置遮阳镜，预留耳机槽，内衬可拆洗。'],
  ['防水骑行靴', 'hiking-boot', 529, 629, 473, '脚踝两侧护片，挡位处加厚。'],
  ['越野风镜', 'goggles', 119, 149, 958, '双层防雾，可以套在眼镜外面。'],
  ['偏光骑行眼镜', 'sunglasses', 89, 129, 1375, '镜腿薄，戴着头盔不夹头。'],
  ['头盔蓝牙耳机', 'headphone', 349, 429, 1621, '四人对讲，续航 18 小时。'],
  ['头盔运动相机', 'camera', 899, 1099, 287, '4K 防抖，附下巴支架。'],
  ['减震手机支架', 'phoneMount', 98, 128, 3544, '四点减震，护住手机的镜头。'],
  ['报警碟刹锁', 'locked', 79, 99, 1186, '一碰就响，带提醒绳。'],
  ['全合成机油 1 升', 'oil', 88, 108, 5230, '原厂同款，每五千公里一换。'],
  ['半热熔轮胎', 'tyre', 560, 680, 392, '中间耐磨，两肩抓地，雨天也稳。'],
  ['油封链条', 'chains', 238, 278, 517, '520 规格，含活扣。'],
  ['应急启动电源', 'battery', 199, 259, 736, '手掌大小，满电能打火二十次。'],
  ['随车工具 28 件', 'toolbox', 149, 189, 1093, '路上会用到的尺寸都在里面。'],
  ['双人露营帐篷', 'tent', 399, 499, 455, '收起来 40 公分，放得进边箱。'],
  ['车友会棒球帽', 'billed-cap', 49, 69, 2087, '摘下头盔，正好戴上。'],
  ['十周年纪念 T 恤', 't-shirt', 99, 159, 612, '重磅纯棉，只为会员印了一批。'],
  ['抓绒围脖', 'scarf', 29, 39, 3318, '堵住领口那一点风。'],
  ['速干骑行袜', 'socks', 19.9, 29, 4466, '长筒，小腿处加厚。'],
]

export interface Goods {
  id: number
  store_name: string
  picture: string
  /**
   * Text with two decimals, as is `ot_price`, the price before: 19.9 becomes "19.90".
   */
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

/**
 * The place decides the id here too, and the two member lists below depend on it.
 */
const courses: Course[] = [
  ['从零开始的山路课', 0, 'ridge', 99, 862, '骑行技术', 6],
  ['周末修车铺：十二个动手项目', 0, 'garage', 129, 1340, '保养维修', 5],
  ['雨天骑行安全手册', 1, 'rain', 0, 5210, '骑行技术', 1],
  ['第一次长途摩旅，从计划到出发', 1, 'grassland', 19, 977, '摩旅', 1],
  ['路上听：一个车友的故事', 2, 'dusk', 29, 1605, '故事', 1],
  ['手机拍车入门', 3, 'still:camera', 39, 724, '摄影', 1],
  ['慢速绕桩，三天练会', 3, 'noon', 0, 3981, '骑行技术', 1],
  ['高原骑行：身体与车的准备', 0, 'snow', 59, 433, '摩旅', 3],
  ['新手第一个月', 0, 'city', 0, 6420, '骑行技术', 3],
  ['出发前一分钟：绕车检查', 2, 'dawn', 0, 2874, '保养维修', 1],
  ['冬季封车与开春唤醒', 1, 'still:wrench', 12, 651, '保养维修', 1],
  ['紧急制动：从 60 到 0', 3, 'tunnel', 25, 1188, '骑行技术', 1],
]

/**
 * The flags starting with `is_` are the numbers 0 and 1, not booleans.
 */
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
  is_member_goods: number
  is_member_discount: number
  member_price: string
}

/**
 * Ids of courses, not of goods: the eighth and the twelfth row of `courses`.
 */
const FOR_MEMBERS = [1008, 1012]
/**
 * The second and the sixth row, which get a lower `member_price`.
 */
const CHEAPER_FOR_MEMBERS = [1002, 1006]

/**
 * Ids start at 1001 just as those of `goods` do, so an id alone doesn't tell which of the two
 * lists it belongs to. The member price is 80 percent, rounded to a whole number before it gets
 * its decimals: 129 gives 103.2, then 103, then "103.00". Columns outside `CHEAPER_FOR_MEMBERS`
 * repeat their normal price there, so the field is filled in either way.
 */
export const columns: Column[] = courses.map(
  ([store_name, type, picture, price, sales, cate_name, product_count], place) => ({
    id: 1001 + place,
    type,
    store_name,
    picture: `scene-${picture}-${place + 70}`,
    price: price.toFixed(2),
    is_free: price ? 0 : 1,
    sales,
    cate_name,
    product_count,
    is_member_goods: Number(FOR_MEMBERS.includes(1001 + place)),
    is_member_discount: Number(CHEAPER_FOR_MEMBERS.includes(1001 + place)),
    member_price: (CHEAPER_FOR_MEMBERS.includes(1001 + place) ? Math.round(price * 0.8) : price).toFixed(2),
  }),
)
