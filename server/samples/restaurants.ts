/** Where to eat in the quarters of the walks. Most houses have several restaurants. */
import { storePhone } from './brands'
import { SAMPLE_ZONES } from './places'
import { SAMPLE_PLACES } from './walk-places'

interface House {
  name: string
  cat: string
  group: string
  /** In yuan, for one person. */
  price: number
  dishes: string
}
const house = (name: string, group: string, cat: string, price: number, dishes: string): House => ({ name, cat, group, price, dishes })

export const GRILL = '烧肉料理'
export const HOTPOT = '火锅'

const HOUSES = {
  tanhuo: house('炭火三分', GRILL, '日式烧肉', 156, '厚切牛舌 横膈膜 烤饭团'),
  qilun: house('七轮小馆', GRILL, '日式烧肉', 218, '和牛三拼 牛肋条 海胆拌饭'),
  yeyan: house('野烟烤肉铺', GRILL, '韩式烤肉', 98, '五花肉 冷面 辣炒年糕'),
  shiban: house('石板与盐', GRILL, '韩式烤肉', 118, '石板牛肉 海鲜饼'),
  laoxiang: house('老巷烤串', GRILL, '烧烤', 66, '羊肉串 烤茄子 烤生蚝'),
  chaotou: house('潮头牛肉锅', HOTPOT, '牛肉火锅', 102, '吊龙 手打牛肉丸 炒粿条'),
  hongtang: house('红汤巷子', HOTPOT, '川味火锅', 96, '毛肚 鸭血 现炸酥肉'),
  junzi: house('菌子婆婆', HOTPOT, '菌汤锅', 112, '松茸鸡汤 手工面'),
  yelin: house('椰林一锅', HOTPOT, '椰子鸡', 94, '椰子鸡 煲仔饭'),
  yutang: house('鱼塘边', HOTPOT, '鱼火锅', 78, '番茄鱼片 酸菜鱼锅'),
  linshui: house('临水人家', '中餐', '江浙菜', 108, '清炒虾仁 东坡肉 莼菜汤'),
  qiaobian: house('小桥边', '中餐', '江浙菜', 98, '松鼠鱼 响油鳝糊'),
  chengnan: house('城南鸭子铺', '中餐', '江浙菜', 52, '盐水鸭 鸭血粉丝汤'),
  qilou: house('骑楼早茶', '中餐', '粤菜', 74, '虾饺 肠粉 叉烧包'),
  chenpi: house('陈皮烧腊', '中餐', '粤菜', 42, '蜜汁叉烧 烧鹅饭'),
  lajiao: house('辣椒树', '中餐', '川菜', 76, '水煮牛肉 回锅肉'),
  hutong: house('胡同小炉', '中餐', '京菜', 118, '片皮鸭 炸酱面'),
  qingcai: house('青菜豆腐', '中餐', '素食', 58, '菌菇煲 石磨豆腐'),
  yiwan: house('一碗阳春', '面点小吃', '面馆', 26, '阳春面 葱油拌面'),
  afu: house('阿福小笼', '面点小吃', '小吃', 32, '蟹粉小笼 小馄饨'),
  amo: house('阿嬷糖水', '茶饮甜品', '甜品', 24, '双皮奶 杨枝甘露'),
}

const THERE: Record<string, string> = {
  'hz-canal': 'linshui yiwan afu laoxiang yutang',
  'hz-lakeside': 'linshui hongtang tanhuo qingcai',
  'hz-hefang': 'linshui afu yiwan',
  'hz-longjing': 'linshui qingcai yiwan',
  'hz-liangzhu': 'yiwan yeyan qingcai',
  'hz-riverside': 'hongtang yeyan linshui',
  'hz-wulin': 'tanhuo hongtang afu shiban',
  'hz-qianjiang': 'qilun junzi linshui',
  'hz-westlake': 'linshui qingcai yiwan afu',
  'gz-yongqing': 'qilou chenpi amo laoxiang chaotou',
  'gz-shamian': 'qilou amo tanhuo yelin',
  'gz-beijinglu': 'qilou chenpi amo yeyan laoxiang chaotou hongtang',
  'gz-dongshan': 'qilou qilun tanhuo junzi yelin',
  'gz-tower': 'qilou shiban yeyan hongtang chaotou',
  tianhelu: 'qilou tanhuo yeyan shiban laoxiang chaotou hongtang yelin yutang',
  'sh-wukang': 'linshui qilun yiwan',
  'sh-bund': 'afu hongtang tanhuo',
  'sh-yuyuan': 'afu yiwan linshui',
  'sz-pingjiang': 'qiaobian yiwan afu',
  'sz-shantang': 'qiaobian yiwan amo',
  'nj-laomendong': 'chengnan yiwan qiaobian',
  'szx-nantou': 'qilou chaotou amo',
  'bj-nanluo': 'hutong laoxiang yiwan',
  'cd-kuanzhai': 'lajiao hongtang laoxiang',
}

/** Lower ones are stores of brands. */
export const FIRST_RESTAURANT = 1001
/** So that a new restaurant of one quarter moves none of the next. */
const MOST_IN_QUARTER = 20
/** Some 30 metres. */
const NEXT_DOOR = 0.0003

export const SAMPLE_RESTAURANTS = SAMPLE_ZONES.flatMap(({ id: quarter, zone_key, city, district, name: quarterName }) => {
  // On dry ground, and where people pass anyway.
  const around = SAMPLE_PLACES.filter((place) => place.zone_key === zone_key && ['street', 'mall', 'hotel'].includes(place.kind))
  return THERE[zone_key]!.split(' ').map((brand_key, index) => {
    const id = FIRST_RESTAURANT + (quarter - 1) * MOST_IN_QUARTER + index
    const { name, cat, group, price, dishes } = HOUSES[brand_key as keyof typeof HOUSES]
    const { address, latitude, longitude } = around[index % around.length]!
    const isNew = id % 10 === 5
    return {
      id,
      zone_key,
      city,
      district,
      brand_key,
      cat,
      dishes,
      name: `${name}（${quarterName}店）`,
      brand: name,
      cat_group: group,
      address: `${address} ${3 + ((id * 7) % 90)} 号`,
      latitude: latitude + NEXT_DOOR * (index % 2 ? 1 : -1),
      longitude: longitude + NEXT_DOOR * (index % 3 ? 1 : -1),
      phone: city === '杭州' ? storePhone(id) : '',
      hours: group === '面点小吃' ? '06:30–20:30' : group === GRILL ? '11:30–23:30' : '10:30–21:30',
      // What is new has neither been rated nor priced by anybody.
      price: isNew ? null : price + ((id * 3) % 9) - 4,
      rating: isNew ? null : (39 + ((id * 5) % 11)) / 10,
      ratings: isNew ? 0 : 60 + ((id * 137) % 2900),
    }
  })
})
