/** Machines in the street, what lies in them, and the pop-up stores that brands hold around some of them. */
const device = (
  id: number,
  brand_id: number,
  name: string,
  address: string,
  [latitude, longitude]: [number, number],
  goods: number[],
  notice = '',
) => ({ id, brand_id, name, address, latitude, longitude, goods, notice })

/** A machine without goods is being looked after. */
export const SAMPLE_DEVICES = [
  device(1, 7, '武林广场地铁站冰柜', '武林广场站 C 口内', [30.2735, 120.1636], [24, 27]),
  device(
    2,
    7,
    '小河直街游客中心冰柜',
    '小河直街 29 号门口',
    [30.3163, 120.1389],
    [24, 27, 28, 29],
    '凭取货码到隔壁茶社，可以坐下来喝一杯热茶。',
  ),
  device(3, 7, '滨江体育馆冰柜', '江南大道 1378 号东门', [30.2089, 120.2103], [24]),
  device(4, 13, '大兜路牌坊旁自助柜', '大兜路 142 号', [30.3091, 120.1396], [24, 28]),
  device(5, 1, '市民中心广场自助柜', '福中三路北广场', [22.5459, 114.0596], [24, 27, 28, 29], '取完冷萃，右手边的慢渡咖啡可以免费加冰。'),
  device(6, 14, '莲花山公园南门自助柜', '红荔路 6030 号', [22.5547, 114.0561], [24, 27, 29]),
  device(7, 1, '前海石公园派样机', '前海石公园北门', [22.5121, 113.8973], [24, 27], '试过喜欢的，凭取货单到慢渡咖啡任一家店多打一份奶泡。'),
  device(8, 12, '太子湾码头派样机', '太子湾邮轮母港一层', [22.4779, 113.9112], [28]),
  device(9, 7, '后海地铁站派样机', '后海站 D 口内', [22.5186, 113.9353], []),
]

/** Each has the id of its machine. */
export const SAMPLE_POPUP_STORES = [
  { id: 2, brand_id: 7, name: '一盏茶社·河边快闪', opens: '10:00', closes: '21:00' },
  { id: 4, brand_id: 13, name: '阿婆汤圆·大兜路快闪', opens: '09:00', closes: '21:00' },
  { id: 5, brand_id: 1, name: '慢渡咖啡·市民中心快闪', opens: '09:30', closes: '21:30' },
  { id: 6, brand_id: 14, name: '木马玩具·莲花山快闪', opens: '10:00', closes: '21:00' },
]
