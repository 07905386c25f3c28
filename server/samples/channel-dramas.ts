/** Dramas that play at their makers': ours is only the way there. */
export interface ChannelSample {
  id: number
  name: string
  category: string
  scene: string
  episodes: number
  /**
   * Lower than `episodes` in each row below, as in 6 of 42.
   */
  free: number
  maker: string
  /**
   * Not a key: 502, 504 and 505 share 'morning'.
   */
  film: string
}

/**
 * Both counts come as one pair, episodes first. Swapped numbers would still compile: [42, 6] gives
 * episodes 42 and free 6.
 */
const drama = (
  id: number,
  name: string,
  category: string,
  scene: string,
  [episodes, free]: [number, number],
  maker: string,
  film: string,
): ChannelSample => ({ id, name, category, scene, episodes, free, maker, film })

export const CHANNEL_DRAMAS = [
  drama(501, '雨停在第七站', '都市', 'street', [42, 6], '青桥影像', 'rain'),
  drama(502, '外婆的桂花信箱', '甜宠', 'garden', [30, 5], '青桥影像', 'morning'),
  drama(503, '码头上的无名灯', '悬疑', 'harbour', [36, 4], '北岸剧社', 'dusk'),
  drama(504, '山门外的茶摊', '古风', 'hill', [48, 8], '北岸剧社', 'morning'),
  drama(505, '楼下早餐铺', '都市', 'market', [24, 3], '一碗豆浆工作室', 'morning'),
]
