/** Routes that sample members have sent in: shown to all, and one that was returned. */
export interface SampleRoute {
  id: number
  member_id: number
  zone_key: string
  title: string
  summary: string
  owner_tag: string
  /**
   * In the order in which they are walked: the note on route 7 speaks of its third stop and asks
   * for another order.
   */
  spot_ids: number[]
  /** Who has walked it. */
  walkers: number[]
  /** Why it was returned. */
  note?: string
}

/**
 * Spreads `note` only when there is one, so a route that was not returned lacks the key altogether
 * instead of holding undefined.
 */
const route = (
  id: number,
  member_id: number,
  zone_key: string,
  title: string,
  summary: string,
  owner_tag: string,
  spot_ids: number[],
  walkers: number[],
  note?: string,
): SampleRoute => ({ id, member_id, zone_key, title, summary, owner_tag, spot_ids, walkers, ...(note && { note }) })

/**
 * The member who sent a route in is not among its walkers, and the returned one, route 7, has
 * none. Summaries may name the number of stops, as the first does with five, so they change
 * together with `spot_ids`.
 */
export const SAMPLE_ROUTES: SampleRoute[] = [
  route(1, 2, 'hz-canal', '下班以后的运河', '五站，走完刚好天黑，桥头的风最大。', '下班绕路', [3, 2, 102, 101, 1], [1, 3, 5, 7, 11]),
  route(2, 3, 'hz-hefang', '吴山脚下三杯茶', '先喝茶再上山，下来正好赶上晚饭。', '只喝手冲', [143, 147, 5, 144, 141], [2, 5]),
  route(3, 7, 'gz-yongqing', '带爸妈走西关', '平路多，歇脚的地方也多。', '会煮一点茶', [264, 12, 263, 261, 262], [2, 4, 6]),
  route(4, 7, 'gz-beijinglu', '北京路两小时吃喝线', '从古楼一路吃到大佛寺，留着肚子来。', '本地食评', [305, 15, 303, 302], [2]),
  route(5, 4, 'sh-wukang', '梧桐树下的周末', '八点前出门，路是空的。', '', [7, 381, 385, 382], [1, 8]),
  route(6, 1, 'hz-canal', '雨天从油纸伞看到老船模', '三座老厂房挨着，过了桥是运河博物馆。', '慢慢走', [103, 104, 105, 106], [2, 5, 9]),
  route(
    7,
    1,
    'sz-pingjiang',
    '平江路走到相门看日落',
    '天黑前登上城墙，护城河正好亮灯。',
    '',
    [10, 443, 441, 444],
    [],
    '标题写了日落，第三站的园子五点就关门，换个先后再交',
  ),
]
