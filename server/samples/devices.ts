/** Machines in the street, what lies in them, and the pop-up stores that brands hold around some of them. */
export const SAMPLE_DEVICES = [
  { id: 1, name: '武林广场地铁站冰柜', address: '武林广场站 C 口内', latitude: 30.2735, longitude: 120.1636, goods: [24, 27] },
  { id: 2, name: '小河直街游客中心冰柜', address: '小河直街 29 号门口', latitude: 30.3163, longitude: 120.1389, goods: [24, 27, 28, 29] },
  { id: 3, name: '滨江体育馆冰柜', address: '江南大道 1378 号东门', latitude: 30.2089, longitude: 120.2103, goods: [24] },
  { id: 4, name: '大兜路牌坊旁自助柜', address: '大兜路 142 号', latitude: 30.3091, longitude: 120.1396, goods: [24, 28] },
  { id: 5, name: '市民中心广场自助柜', address: '福中三路北广场', latitude: 22.5459, longitude: 114.0596, goods: [24, 27, 28, 29] },
  { id: 6, name: '莲花山公园南门自助柜', address: '红荔路 6030 号', latitude: 22.5547, longitude: 114.0561, goods: [24, 27, 29] },
]

/** Each has the id of its machine. */
export const SAMPLE_POPUP_STORES = [
  { id: 2, brand_id: 7, name: '一盏茶社·河边快闪', opens: '10:00', closes: '21:00' },
  { id: 4, brand_id: 13, name: '阿婆汤圆·大兜路快闪', opens: '09:00', closes: '20:00' },
  { id: 5, brand_id: 1, name: '慢渡咖啡·市民中心快闪', opens: '09:30', closes: '21:30' },
  { id: 6, brand_id: 14, name: '木马玩具·莲花山快闪', opens: '10:00', closes: '18:00' },
]
