/** What there is to see in the cities of the walks: quarters and sights. */

export interface SampleZone {
  /** By which members mark it. */
  id: number
  zone_key: string
  city: string
  district: string
  name: string
  scene: string
  latitude: number
  longitude: number
  /** In metres, from the middle to the last place that belongs to it. */
  radius: number
  heat: number
}

const zone = (
  id: number,
  zone_key: string,
  city: string,
  district: string,
  name: string,
  scene: string,
  latitude: number,
  longitude: number,
  radius: number,
  heat: number,
): SampleZone => ({ id, zone_key, city, district, name, scene, latitude, longitude, radius, heat })

export const SAMPLE_ZONES = [
  zone(1, 'hz-canal', '杭州', '拱墅区', '拱宸桥和小河直街', 'canal', 30.319, 120.1367, 1100, 9680),
  zone(2, 'hz-lakeside', '杭州', '上城区', '湖滨', 'lake', 30.2552, 120.1634, 1300, 9420),
  zone(3, 'hz-hefang', '杭州', '上城区', '河坊街和吴山', 'oldtown', 30.2404, 120.1694, 700, 8130),
  zone(4, 'hz-longjing', '杭州', '西湖区', '龙井村', 'hill', 30.2247, 120.1079, 1000, 7260),
  zone(5, 'hz-liangzhu', '杭州', '余杭区', '良渚', 'museum', 30.379, 119.9952, 1400, 6340),
  zone(6, 'hz-riverside', '杭州', '滨江区', '钱塘江边', 'harbour', 30.2069, 120.2107, 1100, 5870),
  zone(7, 'gz-yongqing', '广州', '荔湾区', '永庆坊', 'oldtown', 23.1146, 113.2404, 700, 9210),
  zone(8, 'gz-shamian', '广州', '荔湾区', '沙面', 'harbour', 23.1075, 113.245, 500, 8640),
  zone(9, 'gz-beijinglu', '广州', '越秀区', '北京路', 'street', 23.1232, 113.2691, 900, 8470),
  zone(10, 'gz-dongshan', '广州', '越秀区', '东山口', 'garden', 23.1247, 113.2935, 1000, 8020),
  zone(11, 'gz-tower', '广州', '海珠区', '广州塔和琶醍', 'hill', 23.1066, 113.3245, 900, 6910),
  zone(12, 'sh-wukang', '上海', '徐汇区', '武康路', 'street', 31.2075, 121.4391, 600, 9560),
  zone(13, 'sh-bund', '上海', '黄浦区', '外滩', 'harbour', 31.2397, 121.49, 900, 9330),
  zone(14, 'sh-yuyuan', '上海', '黄浦区', '豫园', 'garden', 31.2272, 121.4922, 800, 8150),
  zone(15, 'sz-pingjiang', '苏州', '姑苏区', '平江路', 'canal', 31.317, 120.6335, 1200, 9040),
  zone(16, 'sz-shantang', '苏州', '姑苏区', '山塘街', 'market', 31.319, 120.599, 1800, 7480),
  zone(17, 'nj-laomendong', '南京', '秦淮区', '老门东', 'oldtown', 32.0142, 118.7879, 900, 7920),
  zone(18, 'szx-nantou', '深圳', '南山区', '南头古城', 'oldtown', 22.5408, 113.9267, 500, 7150),
  zone(19, 'bj-nanluo', '北京', '东城区', '南锣鼓巷', 'temple', 39.937, 116.403, 1100, 8890),
  zone(20, 'cd-kuanzhai', '成都', '青羊区', '宽窄巷子', 'oldtown', 30.6636, 104.0553, 900, 8720),
  zone(21, 'hz-wulin', '杭州', '拱墅区', '武林', 'street', 30.2716, 120.1635, 1000, 8290),
  // Nobody has suggested a picture of it yet.
  zone(22, 'hz-qianjiang', '杭州', '上城区', '钱江新城', '', 30.2445, 120.212, 1000, 6720),
  // A day on foot: out through the hills and back along the water.
  zone(24, 'hz-westlake', '杭州', '西湖区', '西湖和灵隐', 'lake', 30.24, 120.125, 3300, 6180),
  zone(23, 'tianhelu', '广州', '天河区', '天河路', 'market', 23.1345, 113.326, 1400, 8890),
]
