/** Invented universities of the cities of the walks. */
import { SAMPLE_ZONES } from './places'

export interface SampleUniversity {
  school_id: number
  univ_key: string
  school_name: string
  province: string
  /**
   * Copied from the quarter in `zone`, never written in a row.
   */
  city: string
  district: string
  address: string
  school_type: '本科' | '专科'
  category: string
  /**
   * Empty when the row names no levels, so readers need no check for undefined.
   */
  level_tags: string[]
  student_total: number
  /** The quarter of the walks next to it. */
  zone: string
  /** Nobody has measured where each of them lies. */
  latitude?: number
  /**
   * Present exactly when `latitude` is, since both come from one call of pointFrom.
   */
  longitude?: number
}

/**
 * Length of one degree of latitude on a globe with a radius of about 6371 km. It also serves for
 * longitude, once it is shortened by the cosine of the latitude.
 */
const METRES_A_DEGREE = 111_195
/**
 * Keeps five decimals, a step of roughly one metre: 30.123456 becomes 30.12346.
 */
const rounded = (degrees: number) => Math.round(degrees * 1e5) / 1e5

/** So many metres east and north of the middle of a quarter. */
export function pointFrom(zoneKey: string, [east, north]: [number, number]) {
  // The key must be that of a known quarter. With any other `find` gives undefined, and taking it
  // apart throws.
  const { latitude, longitude } = SAMPLE_ZONES.find(({ zone_key }) => zone_key === zoneKey)!
  // Degrees of longitude get narrower away from the equator, hence the cosine, which wants
  // radians. At latitude 30 one of them is about 96,300 metres, so 380 metres east add some
  // 0.00395 degrees, while 420 metres south take away 420 / 111195, about 0.00378. Without the
  // cosine, points would lie too close to the middle in the east-west direction. The earth is
  // treated as flat over the distance, which does for the few kilometres used here.
  return {
    latitude: rounded(latitude + north / METRES_A_DEGREE),
    longitude: rounded(longitude + east / (METRES_A_DEGREE * Math.cos((latitude * Math.PI) / 180))),
  }
}

/**
 * `place` stands in the middle, so a school without one has to write undefined there; only
 * `levels`, at the end, can be left out. `kind` packs two values into one string, parted by a
 * space, and `levels` packs several in the same way.
 */
type Row = [
  id: number,
  key: string,
  name: string,
  zone: string,
  place: [east: number, north: number] | undefined,
  district: string,
  address: string,
  kind: string,
  students: number,
  levels?: string,
]

/**
 * Needs an entry for the city of every quarter that a row names. A missing one would give
 * undefined, and the `!` where it is read keeps the compiler from saying so.
 */
const PROVINCES: Record<string, string> = { 杭州: '浙江', 广州: '广东', 上海: '', 苏州: '江苏' }

/**
 * Unpacks a row by position and adds what follows from its quarter: the city, through that the
 * province, and the coordinates if the row has a place.
 */
function university([
  school_id,
  univ_key,
  school_name,
  zone,
  place,
  district,
  address,
  kind,
  student_total,
  levels,
]: Row): SampleUniversity {
  // Taking the city from the quarter means that a row cannot contradict it. Rows are converted
  // while the module loads, so a misspelt quarter throws on import and not at the first request.
  const { city } = SAMPLE_ZONES.find(({ zone_key }) => zone_key === zone)!
  // '本科 综合' gives the type '本科' and the category '综合'. The cast checks nothing at run time: both
  // words must be there, in this order, with a single space between them.
  const [school_type, category] = kind.split(' ') as [SampleUniversity['school_type'], string]
  // '985 211 双一流' becomes three tags. Without a place the spread adds nothing, so the result has
  // neither latitude nor longitude, as for school 29.
  return {
    school_id,
    univ_key,
    school_name,
    province: PROVINCES[city]!,
    city,
    district,
    address,
    school_type,
    category,
    student_total,
    zone,
    level_tags: levels?.split(' ') ?? [],
    ...(place && pointFrom(zone, place)),
  }
}

/**
 * Ids are written out because others refer to them: SAMPLE_STUDENTS and SAMPLE_SITES name schools
 * by id. They do not follow the order of the rows, as 5 to 9 stand last, so look through the whole
 * list before taking a new one. The key is what SAMPLE_PROFILES and SAMPLE_SURVEYS go by. A place
 * counts metres east and north, negative for west and south: [380, -420] lies east and south of
 * the middle.
 */
const ROWS: Row[] = [
  [1, 'canal', '运河大学', 'hz-canal', [380, -420], '拱墅区', '登云路 1 号', '本科 综合', 28600, '985 211 双一流'],
  [2, 'qianjiang', '钱江理工学院', 'hz-riverside', [620, -900], '滨江区', '滨文路 88 号', '本科 理工', 19400, '双一流'],
  [3, 'lakeside', '湖滨艺术学院', 'hz-lakeside', [420, 1180], '上城区', '凤起路 26 号', '本科 艺术', 7200],
  [4, 'longjing', '龙井农林大学（西校区）', 'hz-longjing', [-760, 1240], '西湖区', '梅灵北路 9 号', '本科 农林', 16800, '211'],
  [10, 'wulin', '武林大学', 'hz-wulin', [-540, 360], '拱墅区', '天目山路 100 号', '本科 综合', 34200, '211 双一流'],
  [11, 'liangzhu', '良渚文理学院', 'hz-liangzhu', [900, -1500], '余杭区', '玉鸟路 60 号', '本科 综合', 12600],
  [12, 'gongchen', '拱宸职业技术学院', 'hz-canal', [-980, 760], '拱墅区', '小河路 210 号', '专科 理工', 9800],
  [13, 'wushan', '吴山中医药大学', 'hz-hefang', [-520, -640], '上城区', '万松岭路 3 号', '本科 医药', 15200, '双一流'],
  [14, 'xincheng', '新城财经学院', 'hz-qianjiang', [-420, 540], '上城区', '富春路 300 号', '本科 财经', 13900],
  [15, 'hefang', '河坊工艺美术学院', 'hz-hefang', [310, 220], '上城区', '中山中路 77 号', '专科 艺术', 4300],
  [16, 'binjiang', '滨江信息职业技术学院', 'hz-riverside', [-1150, -720], '滨江区', '滨康路 452 号', '专科 理工', 11700],
  [17, 'jiangpan', '江畔外国语学院', 'hz-riverside', [280, -180], '滨江区', '闻涛路 18 号', '本科 语言', 8600],
  [18, 'maojiabu', '茅家埠体育学院', 'hz-longjing', [1320, 860], '西湖区', '龙井路 5 号', '本科 体育', 6100],
  [19, 'xiaohe', '小河旅游职业学院', 'hz-canal', [-260, -1580], '拱墅区', '和睦路 33 号', '专科 财经', 7400],
  [20, 'hushu', '湖墅传媒学院', 'hz-wulin', [-880, 1420], '拱墅区', '湖墅南路 140 号', '本科 艺术', 9300],
  [21, 'chengdong', '城东交通职业技术学院', 'hz-qianjiang', [860, 1640], '上城区', '钱潮路 12 号', '专科 理工', 10200],
  [22, 'pingyao', '瓶窑农业学院', 'hz-liangzhu', [-2200, 900], '余杭区', '凤都路 1 号', '专科 农林', 5900],
  [23, 'wenhui', '文晖民族大学', 'hz-wulin', [1180, 980], '拱墅区', '文晖路 68 号', '本科 民族', 14800, '211'],
  [24, 'jiuxi', '九溪医学高等专科学校', 'hz-longjing', [640, -1860], '西湖区', '九溪路 21 号', '专科 医药', 5200],
  [25, 'fengqi', '凤起师范学院', 'hz-lakeside', [-180, 1460], '上城区', '凤起路 180 号', '本科 师范', 12100],
  [26, 'jianguo', '建国财税学院', 'hz-lakeside', [1560, 640], '上城区', '建国中路 9 号', '专科 财经', 6600],
  [27, 'wangjiang', '望江政法学院', 'hz-hefang', [1320, -380], '上城区', '望江路 55 号', '本科 政法', 8900],
  // Far from every quarter.
  [28, 'dongxi', '东溪理工大学', 'hz-qianjiang', [11_800, 6400], '钱塘区', '学林街 2 号', '本科 理工', 26300, '985 211 双一流'],
  [29, 'liangmu', '良睦师范高等专科学校', 'hz-liangzhu', undefined, '余杭区', '良睦路', '专科 师范', 4800],

  [5, 'xiguan', '西关师范大学', 'gz-yongqing', [-420, 780], '荔湾区', '龙津西路 80 号', '本科 师范', 24100, '211 双一流'],
  [6, 'dongshan', '东山医学院', 'gz-dongshan', [260, 340], '越秀区', '中山二路 74 号', '本科 医药', 11300, '双一流'],
  [7, 'zhujiang', '珠江财经大学', 'gz-tower', [-640, -960], '海珠区', '新港中路 206 号', '本科 财经', 21700],
  [8, 'wukang', '武康戏剧学院', 'sh-wukang', [340, 420], '徐汇区', '华山路 630 号', '本科 艺术', 4600, '双一流'],
  [9, 'pingjiang', '平江文理学院', 'sz-pingjiang', [980, -640], '姑苏区', '干将东路 333 号', '本科 综合', 15900, '211'],
]
/**
 * Runs on import, so the constants that university() and pointFrom() read must stand above this
 * line. `map` also passes the index and the whole array, which go unnoticed only as long as
 * university() takes a single parameter.
 */
export const SAMPLE_UNIVERSITIES = ROWS.map(university)

/** Further grounds besides the main ones. */
export const SAMPLE_SITES = [
  {
    id: 101,
    school_id: 1,
    campus_name: '桥西校区',
    district: '拱墅区',
    address: '小河直街 6 号',
    student_n: 6200,
    zone: 'hz-canal',
    place: [-640, 180],
  },
  {
    id: 102,
    school_id: 1,
    campus_name: '良渚校区',
    district: '余杭区',
    address: '美丽洲路 200 号',
    student_n: 9400,
    zone: 'hz-liangzhu',
    place: [1700, 600],
  },
  {
    id: 103,
    school_id: 10,
    campus_name: '江边校区',
    district: '滨江区',
    address: '闻涛路 900 号',
    student_n: 0,
    zone: 'hz-riverside',
    place: [-500, 320],
  },
  {
    id: 104,
    school_id: 28,
    campus_name: '湖滨研究院',
    district: '上城区',
    address: '延安路 12 号',
    student_n: 1800,
    zone: 'hz-lakeside',
    place: [160, -240],
  },
  {
    id: 105,
    school_id: 5,
    campus_name: '沙面校区',
    district: '荔湾区',
    address: '沙面大街 40 号',
    student_n: 3100,
    zone: 'gz-shamian',
    place: [60, 120],
  },
] satisfies { place: [number, number]; [field: string]: unknown }[]

/**
 * Every field may be missing, and most schools have no profile at all, so readers must cope with
 * both.
 */
export interface SampleProfile {
  intro?: string
  authority?: string
  /**
   * Not all of these are addresses: `wechat_mp` holds the name of an account. Addresses come with
   * or without a slash at the end.
   */
  links?: Partial<Record<'official_site' | 'admission_site' | 'wechat_mp' | 'sun_gaokao_url' | 'baike_url', string>>
  /** Programmes, subjects and laboratories; `rank` holds names and places, "综合:1,理工:2". */
  figures?: Partial<Record<'doctor' | 'doctor_2nd' | 'master' | 'master_2nd' | 'key_subject' | 'lab', number>> & { rank?: string }
  /**
   * Phone and email are optional one by one, so having a contact does not promise either.
   */
  contact?: { phone?: string; email?: string }
}

/** What is known of some of them, by their keys. */
export const SAMPLE_PROFILES: Record<string, SampleProfile> = {
  canal: {
    intro: '学校沿着运河建在登云路上，从一所水利学堂开始，如今有文、理、工、医等 18 个学院。图书馆的窗外就是河，傍晚常有人在码头边念书。',
    authority: '浙江省',
    links: { official_site: 'https://www.canal.example/', admission_site: 'https://zs.canal.example', wechat_mp: '运河大学招生办' },
    figures: { doctor: 22, doctor_2nd: 64, master: 41, master_2nd: 118, key_subject: 9, lab: 6, rank: '综合:1,水利:1,医学:4,体育:0' },
    contact: { phone: '0571-0000-1234', email: 'zs@canal.example' },
  },
  qianjiang: {
    intro: '以电子、机械和软件见长的理工学院，实验楼就在江边。每年春天的机器人比赛，附近的中学生也来看。',
    authority: '浙江省',
    links: { official_site: 'https://www.qianjiang.example' },
    figures: { master: 12, master_2nd: 35, key_subject: 3, lab: 4, rank: '理工:3' },
  },
  wulin: { intro: '城里最热闹的一所大学，出门就是武林广场，老师和学生都习惯走路去上课。', authority: '浙江省' },
  xiguan: { intro: '西关大屋之间的师范大学，附近的小学里有很多它的毕业生。', authority: '广东省' },
}

/** What somebody found around a school, in metres from its gate. Malls, stations and other schools are known anyway. */
export const SAMPLE_SURVEYS: Record<string, Record<'market' | 'convenience' | 'bus', [name: string, metres: number][]>> = {
  canal: {
    market: [
      ['登云农贸市场', 540],
      ['小河生鲜超市', 910],
    ],
    convenience: [
      ['北门便利店', 90],
      ['图书馆旁的小店', 160],
      ['登云路夜宵铺', 320],
      ['桥头便利店', 780],
    ],
    bus: [
      ['登云路公交站', 140],
      ['运河大学北门公交站', 210],
      ['拱宸桥东公交站', 690],
    ],
  },
}
