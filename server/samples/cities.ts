/** Cities that the walks cover, and places in them worth standing at. */

export interface SampleCity {
  city: string
  province: string
  latitude: number
  longitude: number
}

const city = (name: string, province: string, latitude: number, longitude: number): SampleCity => ({
  city: name,
  province,
  latitude,
  longitude,
})

export const SAMPLE_CITIES = [
  city('广州', '广东省', 23.1291, 113.2644),
  city('深圳', '广东省', 22.5431, 114.0579),
  city('杭州', '浙江省', 30.2741, 120.1551),
  city('上海', '上海市', 31.2304, 121.4737),
  city('苏州', '江苏省', 31.299, 120.5853),
  city('南京', '江苏省', 32.0603, 118.7969),
  city('北京', '北京市', 39.9042, 116.4074),
  city('成都', '四川省', 30.5728, 104.0668),
  city('重庆', '重庆市', 29.563, 106.5516),
  city('武汉', '湖北省', 30.5928, 114.3055),
  city('西安', '陕西省', 34.3416, 108.9398),
  city('厦门', '福建省', 24.4798, 118.0894),
]

export interface SampleSpot {
  id: number
  city: string
  name: string
  latitude: number
  longitude: number
}

const spot = (id: number, of: string, name: string, latitude: number, longitude: number): SampleSpot => ({
  id,
  city: of,
  name,
  latitude,
  longitude,
})

export const SAMPLE_SPOTS = [
  spot(1, '杭州', '拱宸桥', 30.3218, 120.1379),
  spot(2, '杭州', '小河直街', 30.3151, 120.1355),
  spot(3, '杭州', '大兜路历史街区', 30.3101, 120.1404),
  spot(4, '杭州', '断桥', 30.2606, 120.1523),
  spot(5, '杭州', '河坊街', 30.2404, 120.17),
  spot(6, '杭州', '湖滨步行街', 30.255, 120.163),
  spot(7, '上海', '武康大楼', 31.206, 121.4378),
  spot(8, '上海', '外滩', 31.2397, 121.49),
  spot(9, '上海', '豫园', 31.2272, 121.4922),
  spot(10, '苏州', '平江路', 31.317, 120.6335),
  spot(11, '苏州', '山塘街', 31.319, 120.599),
  spot(12, '广州', '永庆坊', 23.1143, 113.24),
  spot(13, '广州', '沙面', 23.1075, 113.245),
  spot(14, '广州', '上下九步行街', 23.1166, 113.2466),
  spot(15, '广州', '北京路', 23.1232, 113.2691),
  spot(16, '深圳', '南头古城', 22.5408, 113.9267),
  spot(17, '成都', '宽窄巷子', 30.6636, 104.0553),
  spot(18, '北京', '南锣鼓巷', 39.937, 116.403),
]
