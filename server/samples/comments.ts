/** What members have said under the posts. */
import type { Values } from '../database'
import { MINUTE } from '../time'
import { writtenAt } from './posts'

interface Extra {
  /** Names of scenes. */
  pictures?: string
  /**
   * Left out, it becomes false in the row.
   */
  pinned?: boolean
  replies?: Reply[]
}
/**
 * Minutes count from the comment above, not from the reply before. `answered` is the member spoken
 * to; without it `to_id` is 0.
 */
type Reply = [member: number, minutesLater: number, content: string, answered?: number]
/**
 * Minutes count back from `begun`, not from `now`. `likes` holds member ids, one `comment_like`
 * row for each.
 */
type Said = [member: number, minutesAgo: number, content: string, likes: number[], extra?: Extra]

/** By post. */
const SAID: Record<number, Said[]> = {
  1: [
    [
      4,
      18,
      '这个角度没见过，是哪一段？',
      [1, 2, 3, 5, 9],
      {
        replies: [
          [2, 2, '苏堤中间那座桥边上'],
          [4, 3, '收到，周末就去', 2],
        ],
      },
    ],
    [3, 12, '左边那张长椅，早上六点半也是空的。', [1, 2, 11], { pictures: 'lake' }],
    [6, 9, '好看😍 云再多一点就更好了', [2]],
    [9, 7, '下班还能看见太阳的人，羡慕了🥺', [2, 10], { replies: [[2, 1, '五点半溜出来的，别告诉别人']] }],
  ],
  2: [
    [8, 50, '那条不见了的河，是不是就在现在的菜场下面？', [2, 3, 6], { replies: [[3, 6, '对，菜场门口的石桥就是它留下的。']] }],
    [10, 41, '可以带猫吗', [3, 4]],
  ],
  3: [
    [2, 160, '我的放了一周还没动静🤔', [11], { replies: [[11, 12, '搬到窗边，白天别浇水，晚上浇。']] }],
    [6, 150, '长大了能分我一把吗？', [11, 5]],
  ],
  4: [[7, 270, '回来的时候也推得动，慢慢骑👍', [5]]],
  5: [[2, 420, '第七只在茶馆门口，橘色的，对不对？', [6, 10], { pictures: 'oldtown' }]],
  6: [[3, 600, '他家的酸面包要八点以后才出炉。', [1, 2]]],
  7: [
    [11, 900, '桥东边二楼有一家，靠窗三张桌子，正对着桥。', [7, 2], { replies: [[7, 30, '找到了，谢谢🙌']] }],
    [2, 880, '晚上去，桥上的灯会亮。', [7]],
  ],
  8: [
    [1, 300, '甜度可以选，我要三分。', [4, 7], { pinned: true }],
    [5, 290, '骑车过去刚好趁热，哦不，趁冰。', [1, 2]],
  ],
  10: [[9, 1800, '它们俩谁先动的手？', [10, 4], { replies: [[10, 5, '都说不是自己。']] }]],
  21: [
    [5, 1100, '那把铜的我也有，最后拿去浇花了😂', [3, 7, 11]],
    [7, 1000, '细口的用来泡乌龙也顺手。', [3]],
  ],
  23: [[9, 1500, '薄荷真的什么都原谅，我作证。', [11, 2]]],
  25: [
    [1, 780, '枇杷熟了会请客人吃吗？', [2, 3], { replies: [[2, 9, '老板说五月，先到先得。']] }],
    [3, 700, '水温应该低了一点，不过院子加分。', [2]],
  ],
}

/**
 * Turns SAID into rows for two tables. Ids follow the order of insertion, so a comment put in the
 * middle of SAID shifts the ids of those after it.
 */
export function commentRows(now: number, begun = now): Record<'comment' | 'comment_like', Values[]> {
  const comment: Values[] = []
  const comment_like: Values[] = []
  // `push` returns the new length, which equals the id just given, so callers can use it as the
  // row's id.
  const add = (row: Values) => comment.push({ id: comment.length + 1, ...row })

  // Both lists are read at post id minus 1 below, so position has to match id. For a post without
  // an entry the times would come out as NaN.
  const [first, present] = [writtenAt(begun, begun), writtenAt(now, begun)]
  for (const [post, comments] of Object.entries(SAID)) {
    const [written, again] = [first[Number(post) - 1]!, present[Number(post) - 1]!]
    // Minutes from `begun` to the latest comment or reply, below 0 when that lies before it. For
    // post 1 the reply one minute after the comment of 7 minutes ago is the latest: 1 - 7 = -6.
    const last = Math.max(...comments.map(([, ago, , , { replies = [] } = {}]) => Math.max(0, ...replies.map(([, later]) => later)) - ago))
    // Below a post that has just come again they follow each other more quickly.
    const pace = Math.min(1, (now - again) / (begun + last * MINUTE - written))
    // Keeps the distance from the post, shrunk by `pace`. If the post was written 30 minutes
    // before `begun`, now shows as 10 minutes old and `last` is -6, pace is 10 / 24 and the latest
    // words land exactly on `now`.
    const at = (ago: number) => Math.round(again + (begun - ago * MINUTE - written) * pace)
    for (const [member_id, ago, content, likes, { pictures = '', pinned = false, replies = [] } = {}] of comments) {
      const post_id = Number(post)
      const images = pictures
        .split(' ')
        .filter(Boolean)
        .map((name) => `/static/images/scenes/${name}.png`)
      // Goes in before its replies, because they need its id as `parent_id`.
      const id = add({ post_id, member_id, content, images, pinned, created_at: at(ago) })
      comment_like.push(...likes.map((liker) => ({ comment_id: id, member_id: liker })))
      // A reply 2 minutes after a comment of 18 minutes ago is placed at 16 minutes ago.
      for (const [replier, later, words, to_id = 0] of replies)
        add({ post_id, parent_id: id, member_id: replier, to_id, content: words, created_at: at(ago - later) })
    }
  }
  return { comment, comment_like }
}
