/** What the app asks its members, and what some have answered. */
import type { Values } from '../database'

/**
 * In milliseconds, like the times that are passed in and given out.
 */
const HOUR = 3600_000
const DAY = 24 * HOUR

/**
 * The members who chose it, by number; below zero are voters without an account. Nobody stands
 * under two options of one poll, since each entry becomes a vote of its own.
 */
type Option = [name: string, members: number[]]
/** `hours` ago it began, and it ends after `days`. */
type Poll = [title: string, note: string, hours: number, days: number, options: Option[]]

/** Whoever voted at the counter has no account here. */
const guests = (from: number, count: number) => Array.from({ length: count }, (_, i) => -1 - from - i)

/**
 * The place in this list gives the numbers of a poll's post and options, so one put in earlier
 * shifts those of all that follow. With 900 hours and 20 days the first ended 420 hours ago; the
 * last stays open for another 60.5. Each call of `guests` starts where the counts before it end
 * (0, 128, 223, 275), which keeps -1 to -305 distinct.
 */
const POLLS: Poll[] = [
  [
    '只吃一口凉的，选什么？',
    '',
    900,
    20,
    [
      ['西瓜', [1, 3, 5, 8, 10]],
      ['冰棍', [2, 4]],
      ['杨梅冰', [6, 7, 11]],
    ],
  ],
  [
    '秋天从哪一刻算起？',
    '日历说的不算。',
    600,
    18,
    [
      ['第一片落叶', [2, 4, 11]],
      ['第一杯热饮', [1, 3, 7, 9]],
      ['第一次想加衣服', [5, 6, 8, 10]],
    ],
  ],
  [
    '下雨天，最适合做什么？',
    '',
    330,
    30,
    [
      ['看书', [3, 8]],
      ['给花换盆', [11]],
      ['睡觉', [9, 10, 4]],
      ['出门踩水', [5]],
    ],
  ],
  [
    '书买回家，多久才翻开？',
    '放着也算读过一点。',
    260,
    30,
    [
      ['当天晚上', [3]],
      ['一周以内', [2, 8]],
      ['放着就安心', [1, 4, 6, 9, 10]],
    ],
  ],
  [
    '家里的植物，谁来浇水？',
    '',
    210,
    30,
    [
      ['我', [11, 2]],
      ['家里人', [10]],
      ['想起来的那个人', [5, 9]],
      ['老天', [8, 6]],
    ],
  ],
  [
    '出门最常忘带的是？',
    '',
    170,
    30,
    [
      ['伞', [4, 6, 7, 9]],
      ['钥匙', [10]],
      ['充电线', [2, 5]],
      ['出门的理由', [3, 8, 11]],
    ],
  ],
  [
    '一碗面端上来，先动哪里？',
    '店里为这个分成了两桌。',
    130,
    30,
    [
      ['先喝汤', [3, 7]],
      ['先吃面', [5, 6, 10]],
      ['先吃蛋', [2, 4, 8]],
    ],
  ],
  [
    '金蛋攒到多少，才舍得花？',
    '',
    96,
    30,
    [
      ['100 枚就花', [9, 5]],
      ['500 枚', [2]],
      ['1,000 枚', [3, 11]],
      ['一直攒着', [4, 7, 10]],
    ],
  ],
  [
    '猫踩着你的键盘，你会？',
    '',
    60,
    30,
    [
      ['抱走', [2]],
      ['等它打完', [4, 6, 10, 11]],
      ['替它发出去', [9]],
    ],
  ],
  [
    '茶凉了，你会？',
    '热的、温的、凉的，都有人喜欢。',
    34,
    30,
    [
      ['重新泡', [7, 3]],
      ['加点热水', [2, 4]],
      ['照样喝完', [5, 6, 8, 9, 11]],
    ],
  ],
  [
    '周末散步，走哪一边？',
    '走着走着，就有伴了。',
    20,
    30,
    [
      ['湖边', [2, 3, 6, 9, 10]],
      ['老街', [8, 4]],
      ['山上', [5, 7]],
      ['就在楼下', [11]],
    ],
  ],
  [
    '早上的第一杯，喝什么？',
    '',
    5,
    30,
    [
      ['咖啡', [3, 2]],
      ['茶', [7, 4]],
      ['白开水', [6]],
    ],
  ],
  [
    '最佳员工评选',
    '请为你心中的最佳员工投上宝贵一票',
    11.5,
    3,
    [
      ['林晓晴', guests(0, 128)],
      ['周远', guests(128, 95)],
      ['陈一禾', guests(223, 52)],
      ['许安然', guests(275, 30)],
    ],
  ],
]

/**
 * Above the numbers of the texts (from 1) and deeds (from 101) in posts.ts, as all land in one
 * list of posts.
 */
const FIRST_POST = 201

/** Each is a post too, so that members can talk about it. */
export const pollPosts = (now: number): Values[] =>
  POLLS.map(([title, , hours], i) => ({
    id: FIRST_POST + i,
    member_id: 0,
    title,
    content: '',
    source: 'vote',
    created_at: now - hours * HOUR,
  }))

/**
 * Needs the same `now` as `pollPosts`, or a poll no longer ends its `days` after its post.
 */
export function pollRows(now: number): Record<'poll' | 'poll_option' | 'poll_vote', Values[]> {
  // Each poll has ten numbers for its options: the third of the second poll gets 1 * 10 + 2 + 1 =
  // 13. An eleventh option would take the first number of the next poll.
  const options = POLLS.flatMap(([, , , , options], i) =>
    options.map(([name, members], place) => ({ id: i * 10 + place + 1, post_id: FIRST_POST + i, name, members })),
  )
  return {
    poll: POLLS.map(([, note, hours, days], i) => ({ post_id: FIRST_POST + i, note, ends_at: now - hours * HOUR + days * DAY })),
    poll_option: options.map(({ id, post_id, name }) => ({ id, post_id, name })),
    poll_vote: options.flatMap(({ id, post_id, members }) => members.map((member_id) => ({ post_id, member_id, option_id: id }))),
  }
}
