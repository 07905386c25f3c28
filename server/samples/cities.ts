/** Cities that the walks cover. */

export interface SampleCity {
  city: string
  /**
   * For 上海, 北京 and 重庆 this is the city's own name with 市, so it is filled in for each row.
   */
  province: string
  latitude: number
  longitude: number
}

/**
 * `name` ends up in the field `city`. Latitude comes first; both are plain numbers, so a swapped
 * pair would compile.
 */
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
