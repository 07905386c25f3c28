/** The shops around which the sample world turns. A brand has one number, whatever a page calls it. */

export interface SampleBrand {
  id: number
  key: string
  name: string
  slogan: string
  category: string
  description: string
  fans: number
  rating: number
}

const brand = (
  id: number,
  key: string,
  name: string,
  category: string,
  fans: number,
  rating: number,
  slogan: string,
  description: string,
): SampleBrand => ({ id, key, name, slogan, category, description, fans, rating })

export const SAMPLE_BRANDS = [
  brand(1, 'mandu', '慢渡咖啡', '咖啡', 12840, 4.8, '慢一点，咖啡会更香', '小河边的一间咖啡馆，豆子自己烘，桂花自己摘。'),
  brand(2, 'maikoudai', '麦口袋', '烘焙', 9360, 4.7, '每天四点起来揉面', '只做当天的面包，卖完就关门。'),
  brand(3, 'zhejiao', '折角书店', '书店', 8210, 4.9, '读到喜欢的地方，就折个角', '旧书、地图和明信片，周六下午有分享会。'),
  brand(4, 'cutao', '小河粗陶', '手作', 5630, 4.9, '每只都不一样', '龙泉的老师傅手拉坯，柴窑慢烧。'),
  brand(5, 'qingye', '窗台植物', '园艺', 4870, 4.8, '给房间留一点绿', '小盆栽和种子，附手写养护卡。'),
  brand(6, 'qingyu', '晴雨伞铺', '生活', 3920, 4.6, '晴天雨天都带着', '轻到忘记自己带了伞。'),
  brand(7, 'yizhan', '一盏茶社', '茶', 6740, 4.8, '坐下来，喝一盏', '龙井、红茶和四时花茶，后院能看见桥。'),
  brand(8, 'yeguo', '野果冰室', '饮品', 7150, 4.5, '水果熟了才开工', '当季水果做的冰和茶。'),
  brand(9, 'zhifeiji', '纸飞机文具', '文创', 5280, 4.7, '写字让人安静', '本子、钢笔和好用的橡皮。'),
  brand(10, 'qile', '骑乐单车', '运动', 2960, 4.6, '沿着河骑一圈', '租车、修车，周末带队骑行。'),
  brand(11, 'shiguang', '拾光影院', '影院', 8890, 4.7, '只有一个厅的影院', '每周换一部老电影，散场可以聊一聊。'),
  brand(12, 'yunduo', '云朵家居', '家居', 4410, 4.6, '软一点的日子', '棉麻、毯子和好闻的肥皂。'),
  brand(13, 'apo', '阿婆汤圆', '小吃', 10320, 4.9, '还是从前的味道', '手搓汤圆，芝麻自己炒。'),
  brand(14, 'muma', '木马玩具', '亲子', 3350, 4.8, '木头做的玩具', '积木、风筝和周日的木工课。'),
]

export interface SampleStore {
  id: number
  brand_id: number
  name: string
  city: string
  district: string
  address: string
  latitude: number
  longitude: number
  opens: string
  closes: string
}

const store = (
  id: number,
  brand_id: number,
  name: string,
  city: string,
  district: string,
  address: string,
  latitude: number,
  longitude: number,
  opens = '09:00',
  closes = '21:00',
): SampleStore => ({ id, brand_id, name, city, district, address, latitude, longitude, opens, closes })

export const SAMPLE_STORES = [
  store(1, 1, '小河直街店', '杭州市', '拱墅区', '小河直街 52 号', 30.3156, 120.1352, '08:30', '21:00'),
  store(2, 1, '湖滨店', '杭州市', '上城区', '学士路 18 号', 30.2558, 120.1637, '08:00', '22:00'),
  store(3, 1, '武康路店', '上海市', '徐汇区', '武康路 117 号', 31.2093, 121.4392, '08:30', '21:30'),
  store(4, 2, '大兜路店', '杭州市', '拱墅区', '大兜路 166 号', 30.3098, 120.1401, '07:00', '19:00'),
  store(5, 2, '静安寺店', '上海市', '静安区', '愚园路 68 号', 31.2251, 121.4459, '07:00', '20:00'),
  store(6, 3, '桥西店', '杭州市', '拱墅区', '桥弄街 34 号', 30.3231, 120.1369, '10:00', '21:30'),
  store(7, 3, '平江路店', '苏州市', '姑苏区', '平江路 201 号', 31.3172, 120.6338, '10:00', '21:00'),
  store(8, 4, '工作室', '杭州市', '拱墅区', '小河东河下 9 号', 30.3149, 120.1361, '10:00', '18:00'),
  store(9, 5, '胜利河店', '杭州市', '拱墅区', '胜利河路 77 号', 30.3074, 120.1442),
  store(10, 6, '武林店', '杭州市', '拱墅区', '延安路 530 号', 30.2741, 120.1635, '10:00', '22:00'),
  store(11, 7, '拱宸桥店', '杭州市', '拱墅区', '丽水路 98 号', 30.3222, 120.1391, '09:30', '22:00'),
  store(12, 8, '城西店', '杭州市', '西湖区', '古翠路 80 号', 30.2829, 120.1252, '10:00', '22:30'),
  store(13, 8, '衡山路店', '上海市', '徐汇区', '衡山路 9 号', 31.2071, 121.4453, '10:00', '22:30'),
  store(14, 9, '南山路店', '杭州市', '上城区', '南山路 218 号', 30.2392, 120.1588),
  store(15, 10, '滨江店', '杭州市', '滨江区', '闻涛路 1333 号', 30.2066, 120.2101, '07:30', '20:00'),
  store(16, 11, '运河店', '杭州市', '拱墅区', '通益路 111 号', 30.3307, 120.1424, '13:00', '23:30'),
  store(17, 12, '良渚店', '杭州市', '余杭区', '良渚文化村 3 号', 30.3719, 120.0314),
  store(18, 13, '河坊街店', '杭州市', '上城区', '河坊街 176 号', 30.2405, 120.1706, '06:30', '20:30'),
  store(19, 14, '萧山店', '杭州市', '萧山区', '市心中路 288 号', 30.1846, 120.2645),
  store(20, 7, '湘湖店', '杭州市', '萧山区', '湘湖路 21 号', 30.1482, 120.2217, '10:00', '20:00'),
]

export const brandLogo = (key: string) => `/static/images/brands/${key}.png`

/** Two brands are run by members; nobody runs the others, so their side is played. */
const OWNERS: Record<number, number> = { 4: 4, 7: 7 }
export const brandOwner = (id: number) => OWNERS[id] ?? 0
export const storePhone = (id: number) => `0571-8600${String(id).padStart(4, '0')}`

/** Who else works there: member, brand, store (0 for all of them) and role. None of them does the brand's own tasks. */
export const SAMPLE_STAFF: [member: number, brand: number, store: number, role: 'admin' | 'manager' | 'staff' | 'analyst'][] = [
  [5, 7, 0, 'admin'],
  [6, 7, 11, 'manager'],
  [9, 7, 11, 'staff'],
  [8, 7, 0, 'analyst'],
  [10, 4, 0, 'admin'],
  [11, 4, 8, 'manager'],
  [12, 4, 8, 'staff'],
  [3, 4, 0, 'analyst'],
]
