/** The six sticks, from the best to the humble one. What is told in words has its Chinese and its English. */
import type { GameRecord } from '@/api/modules/game'
import { inOwnLanguage } from '@/components/game/fortune/own-words'
import type { ToldRow } from '@/components/game/fortune/told'
import { textIn, type Foreign } from '@/utils/fields'
import type { Twin } from '@/game-kit/rules/tarot'

export type Grade = 'best' | 'good' | 'better' | 'normal' | 'fair' | 'bad'

export interface FortuneStick {
  /** Grade and title in Chinese, by which records know the stick. */
  level: string
  levelClass: Grade
  levelName: Twin
  number: Twin
  title: string
  titleName: Twin
  poem: readonly Twin[]
  meaning: Twin
  luckyScore: number
  luckyLevel: number
  wealth: number
  love: number
  career: number
  health: number
  luckyColor: { name: Twin; code: string }
  luckyNumber: string
  luckyDirection: Twin
  luckyDo: Twin
}

type Rates = [luckyScore: number, luckyLevel: number, wealth: number, love: number, career: number, health: number]
type Lucky = [colour: Twin, code: string, number: string, direction: Twin, act: Twin]

function stick(
  levelClass: Grade,
  levelName: Twin,
  number: Twin,
  titleName: Twin,
  rates: Rates,
  lucky: Lucky,
  poem: Twin[],
  meaning: Twin,
): FortuneStick {
  const [luckyScore, luckyLevel, wealth, love, career, health] = rates
  const [colour, code, luckyNumber, luckyDirection, luckyDo] = lucky
  return {
    level: levelName[0],
    levelClass,
    levelName,
    number,
    title: titleName[0],
    titleName,
    poem,
    meaning,
    luckyScore,
    luckyLevel,
    wealth,
    love,
    career,
    health,
    luckyColor: { name: colour, code },
    luckyNumber,
    luckyDirection,
    luckyDo,
  }
}

export const STICKS: readonly FortuneStick[] = [
  stick(
    'best',
    ['上上签', 'Best'],
    ['第一签', 'No. 1'],
    ['鸿运当头', 'Fortune overhead'],
    [95, 5, 90, 85, 92, 88],
    [['金色', 'Gold'], '#FFD700', '8', ['东南方', 'Southeast'], ['投资决策', 'Decide on money']],
    [
      ['金蛋初成映日红', 'The golden egg is red with dawn,'],
      ['春风先到小池东', 'Spring wind is first across the pond;'],
      ['扬帆正好天光早', 'Set sail, the light is early on,'],
      ['一路青山一路通', 'Green hills all the way, and beyond.'],
    ],
    [
      '想做的事，今天就可以开始。帮你的人已经在路上，记得留一份好处给他们。',
      'Begin today what you have in mind. Help is on its way: keep a share for those who bring it.',
    ],
  ),
  stick(
    'good',
    ['上签', 'Good'],
    ['第三签', 'No. 3'],
    ['紫气东来', 'Good news from the east'],
    [82, 4, 78, 88, 80, 85],
    [['紫色', 'Purple'], '#8B5CF6', '6', ['东方', 'East'], ['社交聚会', 'See people']],
    [
      ['晨光一线过东墙', 'A line of dawn climbs the eastern wall,'],
      ['旧友敲门带桂香', 'An old friend knocks with autumn flowers;'],
      ['莫道前途云水远', 'Never say the road is too long at all,'],
      ['新茶正好话家常', 'The tea is fresh, and the evening ours.'],
    ],
    [
      '好事从熟人那里来。去见见老朋友，把想了很久的事说出口，会有人愿意帮一把。',
      'Good things come from people you know. See an old friend and speak up: somebody will lend a hand.',
    ],
  ),
  stick(
    'better',
    ['中上签', 'Fairly good'],
    ['第七签', 'No. 7'],
    ['渐入佳境', 'Better by the day'],
    [70, 4, 72, 68, 75, 78],
    [['蓝色', 'Blue'], '#3B82F6', '3', ['北方', 'North'], ['学习进修', 'Learn something']],
    [
      ['小径初行草色深', 'Deep grass where the little path starts,'],
      ['过桥方听水清音', 'Past the bridge the water sings clear;'],
      ['且将书卷添灯火', 'Light the lamp and open your charts,'],
      ['明日登高见远林', 'Tomorrow the far woods will be near.'],
    ],
    [
      '开头有点慢，后面越走越顺。今天学会的一点小东西，过几天就用得上。',
      'A slow start, then easier with each step. What you learn today is of use within days.',
    ],
  ),
  stick(
    'normal',
    ['中签', 'Middling'],
    ['第十二签', 'No. 12'],
    ['守得云开', 'Until the clouds part'],
    [58, 3, 55, 60, 58, 65],
    [['绿色', 'Green'], '#10B981', '5', ['南方', 'South'], ['静心养性', 'Take it easy']],
    [
      ['半日阴来半日晴', 'Half a day grey and half a day bright,'],
      ['檐前且听雨三声', 'Sit by the eaves and hear the rain;'],
      ['云开自有清风送', 'A clear wind comes when the time is right,'],
      ['不必匆匆问去程', 'No need to hurry for the train.'],
    ],
    [
      '事情还差一点火候。把手上的收拾好，消息会自己来。',
      'Things need a little longer. Tidy what is at hand, and the news will come by itself.',
    ],
  ),
  stick(
    'fair',
    ['平签', 'Even'],
    ['第十八签', 'No. 18'],
    ['安常守故', 'As it always was'],
    [50, 3, 48, 52, 50, 60],
    [['白色', 'White'], '#F5F5F5', '2', ['中央', 'Where you are'], ['休息调养', 'Rest']],
    [
      ['一盏清茶对小窗', 'A cup of tea by a window small,'],
      ['门前流水自寻常', 'The stream before the door as ever;'],
      ['今朝无事便为福', 'No news today is the best of all,'],
      ['早掩柴扉梦也香', 'Close early, and sleep like a feather.'],
    ],
    [
      '平平常常的一天，没有急事就是好事。早点回家，给自己做顿饭。',
      'An ordinary day, and nothing urgent is good news. Go home early and cook something.',
    ],
  ),
  stick(
    'bad',
    ['下签', 'Humble'],
    ['第二十四签', 'No. 24'],
    ['韬光养晦', 'Keep your light low'],
    [35, 2, 30, 38, 32, 45],
    [['灰色', 'Grey'], '#9CA3AF', '1', ['西方', 'West'], ['内省反思', 'Think it over']],
    [
      ['风急暂收江上帆', 'The wind is rough, so take in sail,'],
      ['且留余力过前滩', 'And save your strength for the shoal;'],
      ['寒梅不与春争早', 'The plum waits out the winter gale,'],
      ['雪尽花开自可看', 'And blooms when the snow is whole.'],
    ],
    [
      '今天不急着出手。签差一点不要紧，省下来的力气明天正好用。',
      'No hurry to act today. A humble stick does no harm: the strength you save serves you tomorrow.',
    ],
  ),
]

export const drawStick = (fraction: number): FortuneStick => ({ ...STICKS[Math.floor(STICKS.length * fraction)]! })

export const gradeOf = (level: unknown): Grade => STICKS.find((stick) => stick.level === level)?.levelClass ?? 'normal'
const levelText = (level: string) => inOwnLanguage(STICKS.find((stick) => stick.level === level)?.levelName ?? [level, level])
const titleText = (title: string) => inOwnLanguage(STICKS.find((stick) => stick.title === title)?.titleName ?? [title, title])

export const stickRecord = (record: Foreign<GameRecord> & { date?: unknown }): ToldRow => ({
  mark: levelText(textIn(record, 'level') || '中签'),
  markClass: gradeOf(record.level),
  name: titleText(textIn(record, 'title', 'name')),
  time: String(record.date ?? '') || textIn(record, 'created_at', 'played_at', 'time').slice(5, 10),
})

/** What stands there until the member has drawn. */
export const sampleRecords = (): ToldRow[] => [
  stickRecord({ date: '07-14', level: '上签', title: '紫气东来' }),
  stickRecord({ date: '07-13', level: '上上签', title: '鸿运当头' }),
  stickRecord({ date: '07-12', level: '中签', title: '守得云开' }),
  stickRecord({ date: '07-11', level: '中上签', title: '渐入佳境' }),
]
