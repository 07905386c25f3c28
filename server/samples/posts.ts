/** What members and brands have said in the community, and some of what members did there. */
import type { Values } from '../database'
import { signinRows } from './signins'
import { SAMPLE_ORDERS } from './orders'
import { pollPosts } from './polls'
import { SAMPLE_RECORDS } from './tasks'

const HOUR = 3600_000

/**
 * What a post points to: its kind, then its number among those of that kind.
 */
type Related = ['product' | 'task', number]
/**
 * Whatever is left out here gets its default in `postRows`, so most short posts need little or
 * none of it.
 */
interface Extra {
  title?: string
  /** A place in the list of community/posts. */
  category?: number
  tags?: string[]
  location?: string
  /**
   * Split into two columns there; without it both stay undefined rather than 0, which would be a
   * real place.
   */
  at?: [latitude: number, longitude: number]
  brand?: number
  related?: Related[]
  pinned?: boolean
  /**
   * Set just for the posts in `REPORTED`.
   */
  review?: 'pending' | 'approved' | 'rejected'
  /** The quarter of the walks in which it was written, by its number. */
  quarter?: number
}
/**
 * `pictures` holds names of scenes with a space between them, or nothing. `hours` is the age at
 * the beginning, and fractions are fine. The order of `likes` matters: it decides who shares the
 * post as well.
 */
type Said = [member: number, hours: number, content: string, pictures: string, likes: number[], extra?: Extra]

/**
 * The order here says nothing about age, as `hours` does that. It does give the numbers: the lists
 * are joined in `TEXTS`, and an entry put in here moves all later texts up by one.
 */
const SAID: Said[] = [
  [
    2,
    0.33,
    '下班绕了一小段路，刚好赶上日落。湖边的长椅还空着一半，给你们留的。',
    'lake street coffee',
    [1, 3, 4, 5, 6, 9, 10, 11],
    { location: '西湖边', tags: ['今天绕的路'] },
  ],
  [
    3,
    1,
    '新到了一批旧地图。周六下午三点，老店长讲讲这座城从前的河。',
    'bookshelf canal',
    [2, 4, 6, 8, 10, 11],
    { brand: 3, tags: ['小店老板的一天'], related: [['product', 7]] },
  ],
  [
    11,
    3,
    '阳台上的罗勒发芽了。种子是用金蛋换的，浇水三天就冒头，比我想的勤快。',
    'garden',
    [2, 5, 6, 10],
    { tags: ['把阳台种满'], related: [['product', 106]] },
  ],
  [
    5,
    5,
    '江边骑了十公里，风是从后面吹的。回来的时候就不是了。',
    'harbour hill',
    [2, 3, 7, 11],
    { location: '滨江', related: [['task', 23]] },
  ],
  [
    6,
    8,
    '平江路的老房子，门口都坐着一只猫。今天数到第七只。',
    'oldtown canal garden',
    [2, 10],
    { tags: ['遛鸭不如遛猫'], location: '苏州平江路' },
  ],
  [
    1,
    11,
    '今天早起，面包店还没排队。老板说四点就开始揉面了，难怪香。',
    'street',
    [2, 3, 9, 10],
    { tags: ['早饭吃了吗', '早起的人'], related: [['product', 19]] },
  ],
  [7, 16, '有没有人知道拱宸桥附近哪里能坐着喝茶？要能看见桥的那种。', '', [2, 11]],
  [
    1,
    6,
    '桂花拿铁天天都有。桂花是店门口那两棵树上摘的，甜度可以选。',
    'coffee',
    [2, 3, 4, 5, 7, 11],
    {
      tags: ['值得绕路的一杯'],
      brand: 1,
      related: [
        ['product', 5],
        ['task', 1],
      ],
    },
  ],
  [
    8,
    26,
    '路过的第十二家书店。买了一张明信片，寄给十年后的自己。',
    'bookshelf',
    [1, 4, 6],
    { tags: ['小店老板的一天'], location: '上海武康路' },
  ],
  [10, 31, '两只猫打翻了花盆，现在它们俩都在装睡。', '', [2, 3, 4, 6, 9], { tags: ['遛鸭不如遛猫'] }],
  [
    4,
    38,
    '攒了三个月的金蛋，终于把茶壶抱回家。配的两只小杯，一只给妈妈。',
    'market',
    [2, 3, 11],
    { tags: ['我的金蛋换了什么'], related: [['product', 1]] },
  ],
  [7, 45, '周日的后院茶会还有四个位子。不用会喝茶，会坐着就行。', 'garden temple', [2, 3, 11], { tags: ['小店老板的一天'], brand: 7 }],
  [9, 52, '早睡第一天：失败。早睡第二天：也失败了，但是看到了月亮。', 'market', [10], { tags: ['早起的人'] }],
  [3, 60, '手冲的水温我一般用九十二度。豆子新鲜的话，再低两度也行。', 'coffee', [5, 7], { tags: ['值得绕路的一杯'] }],
  [2, 75, '从小河直街走到大兜路，刚好一集播客的时间。', 'canal oldtown', [1, 5, 6, 11], { tags: ['耳机里的这条路'], location: '小河直街' }],
  [5, 90, '这条坡我骑了三次才上去。山顶有人卖冰，杨梅的。', 'hill', [2, 3]],
  [11, 110, '下雨天适合换盆。换完一身土，心情倒是干净的。', 'garden', [2], { tags: ['把阳台种满'] }],
  [6, 130, '博物馆周一闭馆。我每次都忘，这次是第四次。', 'museum', [2, 8, 10]],
  [1, 170, '从龙井走到九溪，水一直在旁边说话。鞋湿了，值得。', 'hill garden lake', [2, 5, 11], { tags: ['今天绕的路'], location: '九溪' }],
  [1, 260, '茶壶用了一个月，壶身慢慢有了光。', '', [4, 7], { tags: ['我的金蛋换了什么'], related: [['product', 1]] }],
]

/** Longer ones, with a title: two for each category. */
const WRITTEN: Said[] = [
  [
    3,
    20,
    '三把手冲壶，一样的豆子，一样的水。\n\n细口的最听话，水落在哪里就是哪里。鹤嘴的快一点，早上赶时间就用它。那把铜的最好看，也最烫手。\n\n如果只买一把：细口，容量六百毫升，把手要能伸进三根手指。',
    'market coffee',
    [2, 4, 5, 7, 11],
    { tags: ['说真话的评价'], title: '三把手冲壶，用了一年以后', category: 1 },
  ],
  [
    4,
    64,
    '折伞我只看三件事：收起来会不会滴水，风里会不会翻，包里占不占地方。\n这一把前两件都及格，第三件满分。',
    'street',
    [1, 2, 9],
    { title: '一把 210 克的伞，淋了三场雨', category: 1, tags: ['说真话的评价'], related: [['product', 2]] },
  ],
  [
    11,
    28,
    '新手不要从玫瑰开始。\n\n薄荷：忘了浇水也会原谅你。\n罗勒：三天发芽，两周能进锅。\n迷迭香：不喜欢人管，正好。',
    'garden',
    [1, 2, 5, 6, 10],
    { title: '阳台第一盆，种这三样', category: 2, tags: ['把阳台种满'], related: [['product', 106]] },
  ],
  [
    9,
    86,
    '杯子不大，刚好一个人喝完还是热的。釉面有一点点不平，摸着像河边的石头。',
    'market',
    [2, 3],
    { tags: ['我的金蛋换了什么'], title: '每天都会拿起来的那只杯子', category: 2 },
  ],
  [
    2,
    14,
    '门很小，走过两次都没看见。进去以后有一个院子，院子里有一棵枇杷树。\n\n点了桂花拿铁，老板问要几分甜。坐了四十分钟，没有人催。',
    'oldtown coffee',
    [1, 3, 5, 6, 11],
    {
      title: '小河直街 17 号，门后有一棵枇杷树',
      category: 3,
      tags: ['值得绕路的一杯', '小店老板的一天'],
      location: '小河直街',
      at: [30.3151, 120.1355],
      related: [['product', 5]],
    },
  ],
  [
    8,
    99,
    '二楼靠窗第三个位子，能看见整条路的梧桐。书可以随便翻，翻旧了老板也不说话。',
    'bookshelf street',
    [4, 6],
    { title: '武康路上可以坐一下午的书店', category: 3, location: '武康路', at: [31.206, 121.4378] },
  ],
  [
    7,
    36,
    '绿茶八十度，乌龙九十五，普洱直接滚水。\n记不住也没关系：叶子越嫩，水越凉一点。',
    'temple',
    [2, 3, 9, 11],
    { title: '泡茶的水温，一句话就能记住', category: 4 },
  ],
  [
    5,
    120,
    '骑车先学会刹车，再学会骑快。\n下坡前把两只手都放到刹把上，身体往后坐。看远一点，车自己会走直。',
    'hill harbour',
    [2, 8],
    { title: '第一次骑长下坡，先记住这三件事', category: 4, related: [['task', 23]] },
  ],
  [
    10,
    42,
    '七点：被踩醒。\n七点十分：假装没醒。\n七点二十：被坐脸。',
    '',
    [1, 2, 4, 6, 9],
    { title: '和两只猫住在一起的早晨', category: 5, tags: ['遛鸭不如遛猫'] },
  ],
  [
    3,
    50,
    '这批旧地图是从一位老先生家里收来的，最早的一张画于 1931 年，那时候西边还有一条小河。\n\n周六下午三点，我们把它们摊开来看。',
    'bookshelf museum',
    [2, 6, 8],
    { title: '地图上不见了的那条河', category: 6, brand: 3 },
  ],
]

/** Somebody has reported them. */
const REPORTED: Said[] = [
  [9, 58, '这家的队排了一个小时，轮到我卖完了。气得我走回家，路上倒是看见了晚霞。', 'street hill', [10], { review: 'pending' }],
  [12, 47, '新人报到。家里多出来两张漫步手册，自提，不要钱。', '', [1], { title: '送两本漫步手册', category: 5, review: 'pending' }],
  [8, 140, '这本书我只看了一半就合上了，作者大概也是。', 'bookshelf', [4, 6], { category: 1, review: 'approved' }],
  [12, 70, '代抢热门券，一单五枚，先付后抢。', '', [], { review: 'rejected' }],
]

/** What belongs to a topic. */
const TALKED: Said[] = [
  [9, 7, '早上那块香皂只剩薄薄一片，和新的贴在一起，又能用两周。', '', [2, 4, 11], { tags: ['洗脸这件小事'] }],
  [4, 22, '换季第三天，额头终于不起皮了。只做了两件事：水温调低，少洗一次。', '', [2, 3, 10], { tags: ['换季的脸', '洗脸这件小事'] }],
  [2, 12, '闹钟响了两遍。眉毛画了，口红在电梯里涂，头发交给风。', '', [4, 9, 10, 11], { tags: ['五分钟出门妆'] }],
  [4, 54, '楼下花店的师傅一身桂花味。问他用什么香水，他说：搬了一上午桂花。', 'garden', [2, 3, 6, 11], { tags: ['一闻就想起来'] }],
  [5, 18, '这件风衣陪我骑过四千公里。袖口磨白了两圈，还防水。', 'harbour', [1, 2, 8], { tags: ['穿了十年的那件'] }],
  [11, 40, '第三种系法：绕两圈，剩下的塞进外套。风就找不到路了。', '', [4, 5], { tags: ['围巾的第三种系法'] }],
  [5, 9, '江边这段路放的是一张老专辑。第四首结束的时候，刚好到桥下。', 'harbour', [3, 7, 11], { tags: ['耳机里的这条路'] }],
  [10, 66, '十五年前的相机，六百万像素。拍石板路正好，糊得很诚实。', 'oldtown canal', [1, 2, 8], { tags: ['旧相机还能拍'] }],
  [7, 15, '隔夜的米饭，热茶一冲，两片梅子。', '', [4, 9, 11], { tags: ['早饭吃了吗'] }],
]

/** Found on a walk. */
const IN_QUARTERS: Said[] = [
  [
    3,
    5,
    '桥西那排老厂房里，有个师傅在做油纸伞。站着看了半小时，他也不赶人。',
    'canal oldtown',
    [2, 5, 7],
    { location: '工艺美术博物馆', quarter: 1, related: [['product', 1]] },
  ],
  [7, 29, '小河直街早上七点最好，豆浆摊刚支起来，河面还有雾。', 'canal', [2, 3, 10], { location: '小河直街', quarter: 1 }],
  [2, 16, '湖滨的长椅，从南往北数第六张，正好对着三潭印月。别告诉太多人。', 'lake', [3, 4, 6, 9], { location: '湖滨公园', quarter: 2 }],
  [4, 21, '武康路尽头那家书店，橱窗换成了旧地图。', 'street', [2, 8], { location: '梧桐书店', quarter: 12 }],
  [6, 11, '平江路往东拐进丁香巷，人一下子就没了，只剩猫。', 'canal', [2, 3, 5], { location: '丁香巷', quarter: 15 }],
  [8, 44, '永庆坊的铜器铺，敲一下响一条街。', 'oldtown', [4, 7], { location: '铜器工坊', quarter: 7 }],
]

/** Several who signed in on one day stand under the first of them. */
const EARLY_BIRDS = [11, 3, 2]

/**
 * By the numbers that `postRows` gives to the deeds; change them in both places. 106 is the first
 * of the early birds, and the two who stand under it have no likes of their own.
 */
const DEED_LIKES: [post: number, likes: number[]][] = [
  [101, [2, 3, 4, 11]],
  [102, [2, 6, 8]],
  [103, [2, 9]],
  [104, [2, 3, 6, 9]],
  [105, [2, 8]],
  [106, [1, 4, 5, 7, 9]],
]

/**
 * A text's number is its place here plus one. There are 49 now; from the 101st on they would clash
 * with the deeds.
 */
const TEXTS = [...SAID, ...WRITTEN, ...REPORTED, ...TALKED, ...IN_QUARTERS]
/**
 * Taken from the record itself, so that the post about a task agrees with it in member and time.
 * If record 21 were gone, loading this module would already fail.
 */
const [RECORD, WORKER, , , WORKED] = SAMPLE_RECORDS.find(([id]) => id === 21)!
/**
 * The same for an order: number 12 was placed by member 6, 20 hours ago.
 */
const [ORDER, BUYER, , , , BOUGHT] = SAMPLE_ORDERS.find(([id]) => id === 12)!
/** A round of a game, a task, an order, a walk and a new signature: how many hours ago. */
const DEED_AGES = [1.6, WORKED, BOUGHT, 6, 34]
/**
 * Texts first, then deeds. `writtenAt` answers in this order, and `postRows` cuts its answer apart
 * at the length of `TEXTS`.
 */
const AGES = [...TEXTS.map(([, hours]) => hours), ...DEED_AGES]
/**
 * Places in `AGES`, not ages, with the greatest age in front. Where two are equally old, as the
 * two texts of 5 hours are, the one that comes first in `AGES` has its turn first.
 */
const OLDEST_FIRST = AGES.map((_, i) => i).sort((a, b) => AGES[b]! - AGES[a]!)
/** No divisor of a day, so that whoever always comes at the same hour doesn't find the latest post equally new. */
const PACE = 3.7 * HOUR

/**
 * When each was written, as it reads `now`. At first that is so many hours ago; then they grow old, and every few hours the oldest
 * is said anew. So whoever comes back finds others on top, and what they have read further down.
 */
export function writtenAt(now: number, begun: number): number[] {
  // How long it takes until each has had its turn: 54 entries at 3.7 hours make 199.8 hours, a
  // little more than eight days.
  const round = PACE * AGES.length
  return AGES.map((hours, i) => {
    // Its first turn. The oldest comes 3.7 hours after `begun`, the next after 7.4, and the last
    // exactly one round after `begun`, so no two ever share a turn.
    const again = begun + PACE * (OLDEST_FIRST.indexOf(i) + 1)
    // Until its first turn a post keeps a fixed date, counted from `begun` and not from `now`, so
    // it ages as time goes by. After that it gets the latest of its turns that isn't in the
    // future: for the oldest, 210 hours after `begun`, one whole round has passed since 3.7, which
    // gives 203.5.
    return now < again ? begun - hours * HOUR : again + Math.floor((now - again) / round) * round
  })
}

type Rows = Record<'post' | 'post_like' | 'post_share' | 'post_view', Values[]>

/**
 * Puts together texts, deeds and polls, then derives likes, shares and views from the same lists
 * of members. `rounds` must hold at least one round of member 5, or this throws. Without `begun`
 * everything has just begun and each text has the age from its list; pass the same `begun` each
 * time to let the posts move on.
 */
export function postRows(now: number, rounds: { id: number; member_id: number }[], begun = now): Rows {
  const times = writtenAt(now, begun)
  // The index serves twice, for the number and for the time, so nothing may be filtered out before
  // this. Splitting an empty `pictures` still gives one empty name, which `filter(Boolean)` drops;
  // otherwise such a post would show a picture without a name. Without a quarter, `source` and
  // `subject` are left out altogether.
  const posts = TEXTS.map(
    (
      [
        member_id,
        ,
        content,
        pictures,
        ,
        { title = '', category = 0, tags = [], location = '', at, brand = 0, related = [], pinned = false, review = '', quarter = 0 } = {},
      ],
      i,
    ) => ({
      id: i + 1,
      member_id,
      brand_id: brand,
      title,
      category_id: category,
      content,
      images: pictures
        .split(' ')
        .filter(Boolean)
        .map((name) => `/static/images/scenes/${name}.png`),
      tags,
      location,
      latitude: at?.[0],
      longitude: at?.[1],
      related: related.map(([type, target_id]) => ({ type, target_id })),
      pinned,
      review,
      ...(quarter && { source: 'citywalk_zone', subject: quarter }),
      created_at: times[i]!,
    }),
  )

  // A post without words: `source` says what kind of deed it was and `subject` which one, so the
  // same number means different things from one source to another. A `parent_id` of 0 means that
  // it stands on its own.
  const did = (id: number, member_id: number, source: string, subject: number, created_at: number, parent_id = 0): Values => ({
    id,
    parent_id,
    member_id,
    brand_id: 0,
    content: '',
    images: [],
    tags: [],
    location: '',
    related: [],
    source,
    subject,
    created_at,
  })
  // The last one in the order given, not by any date.
  const round = rounds.filter(({ member_id }) => member_id === 5).at(-1)!
  // In the order of `DEED_AGES`, which the first five rows below rely on.
  const deedTimes = times.slice(TEXTS.length)
  // Newest first, so that the search below stops at the latest day which all three share. If they
  // had none in common, it would throw.
  const allSignins = signinRows(now, begun).sort((one, other) => other.created_at - one.created_at)
  // One list for each early bird, in the order of `EARLY_BIRDS`; the rows below find a member's
  // list by the same index.
  const signins = EARLY_BIRDS.map((member) => allSignins.filter(({ member_id }) => member_id === member))
  // Some day one of them forgets.
  const together = signins[0]!.find(({ day }) => signins.every((rows) => rows.some((row) => row.day === day)))!.day
  // The early birds take their time from the sign-in itself and not from `deedTimes`, so they have
  // no turn in `writtenAt`. The first gets 106 and stands alone; 107 and 108 have it as their
  // parent.
  const rows = [
    did(101, round.member_id, 'game_reward', round.id, deedTimes[0]!),
    did(102, WORKER, 'task', RECORD, deedTimes[1]!),
    did(103, BUYER, 'exchange', ORDER, deedTimes[2]!),
    did(104, 5, 'citywalk_checkin', 1, deedTimes[3]!),
    did(105, 6, 'signature', 6, deedTimes[4]!),
    ...EARLY_BIRDS.map((member, i) =>
      did(106 + i, member, 'checkin', 0, signins[i]!.find(({ day }) => day === together)!.created_at, i ? 106 : 0),
    ),
  ]
  // Pairs of a post's number and the members who like it. Polls aren't among them, so they get no
  // likes, shares or views here.
  const likes = [...TEXTS.map(([, , , , likes], i) => [i + 1, likes] as const), ...DEED_LIKES]
  // One row for each post and member that `of` picks from those who like it. A post without likes
  // therefore yields no rows in any of the three tables.
  const marks = (of: (liked: number[]) => number[]) =>
    likes.flatMap(([post_id, liked]) => of(liked).map((member_id) => ({ post_id, member_id })))
  // For the first post, liked by 1, 3, 4, 5, 6, 9, 10 and 11, the third and sixth share it: 4 and
  // 9. Its viewers are those eight and the member after each, where 11 is followed by 1. That adds
  // 2 and 7, and the set drops the repeated ones, so a member has one view for a post.
  return {
    post: [...posts, ...rows, ...pollPosts(now)],
    post_like: marks((liked) => liked),
    // Some pass on what they like, and more have looked.
    post_share: marks((liked) => liked.filter((_, i) => i % 3 === 2)),
    post_view: marks((liked) => [...new Set([...liked, ...liked.map((member) => (member % 11) + 1)])]),
  }
}
