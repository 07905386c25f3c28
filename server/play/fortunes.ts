/** What the server tells of somebody's luck: the same for the same day, so that nobody draws until it suits them. */
import type { DailyFortune, BirthdayFortune, ZodiacDraw } from '@/api/modules/game'
import { BIRTHDAY_COLOURS, BIRTHDAY_FLOWERS, BIRTHDAY_STONES, BIRTHDAY_TITLES, elementOf } from '@/game-kit/birthday/gifts'
import { hashText, seededRandom, type Random } from '@/game-kit/rules/random'
import { drawOrientation, TAROT_DECK, type Twin } from '@/game-kit/rules/tarot'

/**
 * Uses up one number of `random`, also for a list with a single entry. With a seeded source the
 * results therefore hang on the order of the calls and on the length of each list. The list must
 * not be empty: the `!` would hide an undefined.
 */
const pick = <T,>(list: readonly T[], random: Random): T => list[Math.floor(random() * list.length)]!
/** Numbers that only `about` decides. */
const chanceOf = (about: string): Random => seededRandom(hashText(about), 1)

/** The first day of each star sign, as month and day. */
const STAR_SIGNS = '01-20 02-19 03-21 04-20 05-21 06-22 07-23 08-23 09-23 10-24 11-23 12-22'.split(' ')
/**
 * Expects YYYY-MM-DD; zero-padded month and day compare as text in calendar order. The result is
 * the number of starts already reached: '1990-03-21' has passed three and gives 3. From 12-22 on
 * all twelve are passed, and the remainder turns 12 into 0, the sign that also holds the days
 * before 01-20.
 */
export const starSignOf = (birthday: string): number => STAR_SIGNS.filter((start) => start <= birthday.slice(5)).length % 12

/**
 * One grade of luck, with the texts that `dailyFortune` may draw for it.
 */
interface Level {
  level: string
  name: Twin
  /** Of twenty days. */
  days: number
  /** The fewest stars; two more are the most. */
  stars: number
  /**
   * Titles and readings are drawn independently, so every title has to go with every reading of
   * its level.
   */
  titles: readonly Twin[]
  readings: readonly Twin[]
}

/**
 * The `days` add up to twenty: 4 + 7 + 5 + 3 + 1. Since `dailyFortune` draws by position, a new
 * order, another share or one more text changes what is told for a day, also for a day already
 * under way. `stars` may be 3 at most if five is to stay the top.
 */
export const LEVELS: Level[] = [
  {
    level: 'daji',
    name: ['大吉', 'Splendid'],
    days: 4,
    stars: 3,
    titles: [
      ['一路绿灯', 'Green lights all the way'],
      ['好事成双', 'Good things in pairs'],
    ],
    readings: [
      ['想了很久的事，今天开个头，会比预想的顺。', 'Begin what you have had in mind for long: it goes better than you think.'],
      ['有人正要夸你。大方收下，再请对方喝杯东西。', 'Somebody is about to praise you. Enjoy it, and buy them a drink.'],
    ],
  },
  {
    level: 'ji',
    name: ['吉', 'Good'],
    days: 7,
    stars: 3,
    titles: [
      ['顺风顺水', 'With the wind'],
      ['心想事成', 'As you wish'],
    ],
    readings: [
      ['小事都听你的话，把清单上最烦的那件先划掉。', 'Small things obey you today. Strike the worst one off your list first.'],
      ['出门多走一个路口，会遇到让你开心的东西。', 'Walk one corner further than usual, and something there will make you smile.'],
    ],
  },
  {
    level: 'ping',
    name: ['平', 'Even'],
    days: 5,
    stars: 2,
    titles: [
      ['稳稳当当', 'Steady as it goes'],
      ['不急不忙', 'No hurry'],
    ],
    readings: [
      ['普通的一天，适合把房间和收件箱都收拾一下。', 'An ordinary day: good for tidying the room and the inbox.'],
      ['没有惊喜，也没有麻烦。早点吃饭，早点休息。', 'No surprises and no trouble. Eat early, rest early.'],
    ],
  },
  {
    level: 'xiong',
    name: ['凶', 'Cloudy'],
    days: 3,
    stars: 1,
    titles: [
      ['慢半拍也好', 'Half a beat slower'],
      ['带把伞吧', 'Take an umbrella'],
    ],
    readings: [
      ['话到嘴边先停一秒，今天的误会多半是太快了。', "Wait a second before you speak: most of today's mix-ups come from haste."],
      ['出门前再看一眼钥匙和手机，其他都好说。', 'Check for keys and phone before you leave. All the rest will sort itself out.'],
    ],
  },
  {
    level: 'daxiong',
    name: ['大凶', 'Stormy'],
    days: 1,
    stars: 1,
    titles: [
      ['今天躺平', 'Stay in today'],
      ['明天更好', 'Tomorrow is better'],
    ],
    readings: [
      ['大事改天再定，今天只做让自己舒服的事。', 'Leave big decisions for another day, and only do what feels good.'],
      ['最差也就这样了，晚饭加个蛋，明天就翻过去。', 'It gets no worse than this. Have an extra egg for dinner and turn the page.'],
    ],
  },
]

/** `sign` is undefined for whoever has told no birthday. */
export function dailyFortune(day: string, sign: number | undefined): DailyFortune {
  // `??` keeps sign 0 apart from no sign: the seeds end in ':0' and ':'. The member isn't part of
  // the seed, so all with the same sign read the same on one day.
  const random = chanceOf(`${day}:${sign ?? ''}`)
  // Each level stands in the list as often as it has days, so an even draw among twenty places
  // gives the shares. 0.6 picks place 12, which is 'ping', as 'daji' fills 0 to 3, 'ji' 4 to 10
  // and 'ping' 11 to 15.
  const { level, name, stars, titles, readings } = pick(
    LEVELS.flatMap((entry) => Array.from({ length: entry.days }, () => entry)),
    random,
  )
  // Adds 0, 1 or 2, so a level with 3 stars shows 3 to 5. Each call draws anew, and the calls run
  // in the order of the properties below: moving one of those lines changes the fortunes.
  const starCount = () => stars + Math.floor(random() * 3)
  return {
    level,
    level_name: name[0],
    name: pick(titles, random)[0],
    desc: pick(readings, random)[0],
    love_stars: starCount(),
    career_stars: starCount(),
    wealth_stars: starCount(),
    health_stars: starCount(),
  }
}

/**
 * The keys have to cover whatever `elementOf` returns, each with at least one text, because
 * `birthdayFortune` looks them up without a check.
 */
export const BLESSINGS: Record<string, readonly Twin[]> = {
  木: [
    [
      '你像刚抽芽的枝条，遇事会自己找到光。这一年适合学点新东西，慢慢长高。',
      'Like a young branch, you find the light by yourself. This is a year for learning something new.',
    ],
  ],
  火: [
    [
      '你在哪儿，哪儿就热闹。这一年多见见朋友，好消息跟着他们来。',
      'Wherever you are, it gets lively. See your friends this year: good news comes with them.',
    ],
  ],
  土: [
    [
      '大家愿意把心里话放在你这儿。这一年种下的，都会稳稳地长出来。',
      'People trust you with what is on their minds. What you plant this year will grow.',
    ],
  ],
  金: [
    [
      '你说话干脆，做事利落。这一年给自己多留几个不赶时间的下午。',
      'You speak plainly and finish what you begin. Leave yourself some slow afternoons this year.',
    ],
  ],
  水: [
    [
      '你总能绕过挡路的石头。这一年往没去过的地方走走，会有收获。',
      'You always find a way around the stones. Go somewhere new this year, it will be worth it.',
    ],
  ],
}

/**
 * The first draw for a birthday picks from these, so a change to the list can give known birthdays
 * another icon.
 */
const ICONS = ['gift', 'balloon', 'celebrate', 'confetti', 'hearts']

/** A birthday always unwraps to the same. */
export function birthdayFortune(birthday: string): Omit<BirthdayFortune, 'points'> {
  // The text of the date is the whole seed: the year counts too, and the same date written
  // differently would unwrap to something else.
  const random = chanceOf(birthday)
  // Only the keys of the gift tables are drawn, in the order in which the tables list them.
  const name = (names: object) => pick(Object.keys(names), random)
  // Worked out from the birthday, not drawn, so it takes no number from `random`. The lucky number
  // at the end is drawn from 1 to 9.
  const element = elementOf(birthday)
  return {
    iconKey: pick(ICONS, random),
    title: name(BIRTHDAY_TITLES),
    element,
    desc: pick(BLESSINGS[element]!, random)[0],
    lucky_color: name(BIRTHDAY_COLOURS),
    lucky_stone: name(BIRTHDAY_STONES),
    lucky_flower: name(BIRTHDAY_FLOWERS),
    lucky_number: 1 + Math.floor(random() * 9),
  }
}

/** For a card that lies upright, and for a reversed one. */
export const ASPECTS: Record<'love' | 'wealth' | 'career', Record<'upright' | 'reversed', readonly Twin[]>> = {
  love: {
    upright: [
      ['有人在等你先说晚安', 'Somebody waits for you to say good night first'],
      ['一起吃顿饭，比发十条消息管用', 'A meal together says more than ten messages'],
      ['对方记得你随口说的那句话', 'They remember what you said in passing'],
    ],
    reversed: [
      ['想要什么就直说，别让人猜', 'Say what you want, do not let them guess'],
      ['给彼此一个晚上的空当', 'Give each other an evening off'],
      ['旧消息不用再翻了', 'No need to read the old messages again'],
    ],
  },
  wealth: {
    upright: [
      ['忘在口袋里的，会冒出来', 'What you forgot in a pocket turns up'],
      ['该收的钱，今天提一句正好', 'A good day to mention what is owed to you'],
      ['把小钱存成一件大事', 'Save small change for something big'],
    ],
    reversed: [
      ['购物车先放一晚', 'Leave the cart for a night'],
      ['数一数订阅，关掉两个', 'Count your subscriptions and end two'],
      ['请客之前看看余额', 'Look at your balance before you treat everybody'],
    ],
  },
  career: {
    upright: [
      ['你的主意，今天有人听', 'Your idea finds an ear today'],
      ['先做最难的那件，下午就轻松', 'Do the hardest thing first and the afternoon is easy'],
      ['有人想和你搭把手', 'Somebody would like to work with you'],
    ],
    reversed: [
      ['发出去之前再读一遍', 'Read it once more before you send it'],
      ['别接第三件事', 'Do not take on a third thing'],
      ['会议可以短一点', 'That meeting can be shorter'],
    ],
  },
}

/**
 * `zodiacCard` draws from these last, so a change here leaves the card, its orientation and the
 * three sayings of a seeded draw as they were.
 */
export const LUCKY_THINGS: readonly Twin[] = [
  ['一枚硬币', 'A coin'],
  ['蓝色的笔', 'A blue pen'],
  ['刚洗好的杯子', 'A freshly washed cup'],
  ['橘子', 'A tangerine'],
  ['旧车票', 'An old ticket'],
  ['带扣子的衣服', 'Something with buttons'],
  ['一片叶子', 'A leaf'],
  ['热豆浆', 'Warm soy milk'],
]

/**
 * The sign is only passed through to the answer and has no influence on the draw. Whether a draw
 * can be repeated is up to the caller, who brings `random`.
 */
export function zodiacCard(sign: string, random: Random): ZodiacDraw {
  // The image path below pads the card's id to two digits: id 7 is looked up as 'major_07_' and
  // the name of its art.
  const card = pick(TAROT_DECK, random)
  const orientation = drawOrientation(random())
  // The one orientation selects the card's interpretation and all three sayings, so they never mix
  // the upright side with the reversed one.
  const say = (aspect: keyof typeof ASPECTS) => pick(ASPECTS[aspect][orientation], random)[0]
  return {
    card: {
      number: card.number,
      name: card.name,
      icon: card.icon,
      image: `/uploads/tarot_major_tg/major_${String(card.id).padStart(2, '0')}_${card.art}.png`,
      affinity: card.keywords[0],
    },
    sign: { name: sign },
    orientation,
    interpretation: card[orientation][0],
    love: say('love'),
    wealth: say('wealth'),
    career: say('career'),
    luckyItem: pick(LUCKY_THINGS, random)[0],
  }
}

/** All that is said here in both languages. */
export const FORTUNE_WORDS: readonly Twin[] = [
  ...LEVELS.flatMap(({ name, titles, readings }) => [name, ...titles, ...readings]),
  ...Object.values(BLESSINGS).flat(),
  ...Object.values(ASPECTS).flatMap(({ upright, reversed }) => [...upright, ...reversed]),
  ...LUCKY_THINGS,
  ...TAROT_DECK.flatMap(({ keywords, upright, reversed }) => [keywords, upright, reversed]),
]
