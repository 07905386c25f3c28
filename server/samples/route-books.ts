/** The walks that we publish. A stop is a place by its number, the first one a station. */

export interface SampleRouteBook {
  id: number
  guide_key: string
  zone_key: string
  title: string
  hook: string
  duration_type: 'half_day' | 'full_day' | 'night'
  stops: number[]
  /** When to go, what to bring, and what to do when it rains. */
  tips: { when: string; bring: string; rain: string }
  /** The day of its last change. */
  updated_at: string
}

const book = (
  id: number,
  guide_key: string,
  zone_key: string,
  duration_type: SampleRouteBook['duration_type'],
  title: string,
  hook: string,
  stops: number[],
  [when, bring, rain]: [when: string, bring: string, rain: string],
  updated_at: string,
): SampleRouteBook => ({ id, guide_key, zone_key, duration_type, title, hook, stops, tips: { when, bring, rain }, updated_at })

export const SAMPLE_ROUTE_BOOKS = [
  book(
    ...([1, 'hz-canal-day', 'hz-canal', 'full_day'] as const),
    '沿运河走到拱宸桥｜旧仓库、老厂房和一座石桥',
    '从地铁口一路往北，河在左手边，走累了就坐在台阶上看船。',
    [110, 3, 2, 102, 103, 104, 101, 1],
    [
      '早上九点出发，走到桥头正好是傍晚，灯一盏一盏亮起来。',
      '博物馆要看身份证。石板路不平，穿一双软底鞋。',
      '两座老厂房里的展馆相隔一百米，可以待一个下午。',
    ],
    '2026-04-18',
  ),
  book(
    ...([2, 'hz-lake-night', 'hz-lakeside', 'night'] as const),
    '湖滨的晚风｜灯亮以后，绕着湖边走一段',
    '一公里半，几乎没有台阶，晚饭后出门刚刚好。',
    [131, 6, 121, 126, 122],
    ['日落前半小时到湖滨公园，先看天，再看灯。', '湖边风大，带一件薄外套。', '步行街两边都有檐，雨夜的梧桐更好看。'],
    '2026-04-11',
  ),
  book(
    ...([3, 'hz-old-town', 'hz-hefang', 'half_day'] as const),
    '从御街走上吴山｜脚下是南宋的路',
    '先在街上慢慢逛，最后爬一小段山，看得见湖，也看得见江。',
    [152, 143, 142, 147, 5, 144, 141],
    ['下午两点出发，走到城隍阁正好看日落。', '上山有两百多级台阶，背包越轻越好。', '走到河坊街为止，在大井巷的茶馆里等雨停。'],
    '2026-03-28',
  ),
  book(
    ...([4, 'hz-tea-hill', 'hz-longjing', 'half_day'] as const),
    '茶山里的半天｜从茶园走到溪边',
    '一路是茶树和水声，三公里走完，鞋底都是香的。',
    [173, 161, 168, 164, 162, 163],
    [
      '清明前后看采茶，十月看桂花。周末早上八点前到，路上人少。',
      '溪上有踏石，穿防滑的鞋，多带一双袜子。',
      '雨后溪水会漫过踏石，走到老龙井就往回走。',
    ],
    '2026-04-02',
  ),
  book(
    ...([5, 'gz-xiguan-day', 'gz-yongqing', 'full_day'] as const),
    '西关一日｜骑楼、满洲窗和一条涌',
    '从江边走进老城，路过戏台、书屋和榕树，最后在湖边喝茶。',
    [271, 264, 267, 12, 263, 261, 262],
    [
      '上午十点出发，避开恩宁路的早高峰。周末下午戏台上有人唱。',
      '带一把伞，遮太阳，也遮骑楼滴下来的水。',
      '骑楼底下淋不着，西关大屋里也能待很久。',
    ],
    '2026-04-20',
  ),
  book(
    ...([6, 'gz-shamian-half', 'gz-shamian', 'half_day'] as const),
    '沙面慢慢走｜榕树比房子老',
    '一座小岛，一圈走下来不到两公里，长椅比景点多。',
    [292, 282, 284, 285, 13, 287, 281, 283],
    ['下午三点以后光线斜着进来，老房子最好看。', '蚊子不少，带一瓶花露水。', '美术馆和咖啡馆隔着一条马路，可以来回躲雨。'],
    '2026-04-06',
  ),
  book(
    ...([7, 'gz-dongshan-half', 'gz-dongshan', 'half_day'] as const),
    '东山的红砖房｜一百年前的新房子',
    '几条安静的小街，每栋楼都有自己的名字。',
    [333, 322, 324, 328, 325, 326, 321, 323],
    ['工作日的上午最安静，住在这里的人正好出来买菜。', '楼里多半住着人，拍照别对着窗。', '从咖啡馆的二楼看雨，红砖会变深。'],
    '2026-03-21',
  ),
  book(
    ...([8, 'gz-tower-night', 'gz-tower', 'night'] as const),
    '珠江南岸的灯｜从塔下走到琶醍',
    '沿着江一直往东，对岸的楼一栋一栋亮起来。',
    [353, 341, 342, 345, 343, 348],
    ['七点半亮灯，提前十分钟站到海心沙对岸。', '全程没有遮挡，夏天带水。', '下雨就反过来走：先在琶醍坐着，雨停了再看塔。'],
    '2026-04-15',
  ),
  book(
    ...([9, 'sh-wukang-half', 'sh-wukang', 'half_day'] as const),
    '武康路的门牌｜梧桐底下的一公里',
    '先在街角仰头看那艘“船”，再一个门牌一个门牌地走。',
    [392, 7, 388, 381, 386, 385, 382],
    ['早上八点前，路口没有人举着手机。', '路窄车多，拍照站在人行道上。', '老房子馆和故居都在屋里，中间只隔两百米。'],
    '2026-04-22',
  ),
  book(
    ...([10, 'sh-anfu-night', 'sh-wukang', 'night'] as const),
    '散场以后｜安福路的夜晚',
    '看完戏的人坐在街沿上聊天，你也可以。',
    [394, 384, 387, 382, 381],
    ['九点半散场，那时候街上最热闹。', '看戏要提前买票，临走前看一眼当天的场次。', '剧场门口有檐，等雨小了再走。'],
    '2026-03-30',
  ),
  book(
    ...([11, 'sh-bund-night', 'sh-bund', 'night'] as const),
    '外滩看灯｜走到苏州河拐弯的地方',
    '人群在江边，安静在后面那条街上。',
    [412, 402, 8, 403, 404, 401],
    ['六点半到十点亮灯，九点以后人少一半。', '江边没有座位，走累了去圆明园路。', '雨天的倒影最好看，桥上风大，伞要抓紧。'],
    '2026-04-09',
  ),
  book(
    ...([12, 'sh-yuyuan-day', 'sh-yuyuan', 'full_day'] as const),
    '老城厢一日｜从园子走到城墙',
    '先逛园子，再喝茶，最后去看上海剩下的那一小段城墙。',
    [432, 423, 428, 9, 425, 421, 422, 424],
    ['园子九点开门，头一个小时最清静。周一休息。', '小吃摊只收零钱和手机，先看价钱再坐下。', '茶楼在水中间，雨打在瓦上，正好多坐一会儿。'],
    '2026-04-12',
  ),
]
