/** What members talk about. A topic is sorted three times: by tasks, by kinds of posts, and by what it is about. */
import type { Values } from '../database'

interface Sorted {
  /** A kind of task. */
  task: string
  /** A place in the list of community/posts. */
  kind: number
  /**
   * Left out where a topic belongs to none of these; topicRows then writes an empty string, so the
   * column is filled in every row.
   */
  about?: 'skincare' | 'makeup' | 'fashion' | 'digital' | 'food'
}
/**
 * Read by position in topicRows. The first three are all strings, so the compiler does not notice
 * when two of them change places.
 */
type Topic = [name: string, description: string, cover: string, sorted: Sorted]

/**
 * The place in this list becomes the id of the topic. Add new ones at the end: one inserted higher
 * up would shift the ids of all that follow.
 */
const TOPICS: Topic[] = [
  ['今天绕的路', '多走了一段，看见了什么？拍给大家看看。', 'scenes/street', { task: 'browse', kind: 5 }],
  ['小店老板的一天', '开门、备料、等第一位客人。', 'scenes/bookshelf', { task: 'store_visit', kind: 3 }],
  ['把阳台种满', '种子、花盆和第一片新叶。', 'products/succulent', { task: 'content', kind: 2 }],
  ['早起的人', '六点半的街道归你们。', 'scenes/oldtown', { task: 'signin', kind: 5 }],
  ['遛鸭不如遛猫', '猫、狗、鸭子，都可以。', 'covers/post-cat', { task: 'content', kind: 5 }],
  ['值得绕路的一杯', '为一杯喝的多走两站，值不值？', 'scenes/coffee', { task: 'store_visit', kind: 3, about: 'food' }],
  ['说真话的评价', '好坏都写，后来的人会谢谢你。', 'products/umbrella', { task: 'dianping', kind: 1 }],
  ['我的金蛋换了什么', '攒了多久，换到手开心吗？', 'products/teapot', { task: 'exchange', kind: 2 }],
  ['换季的脸', '干、痒、起皮，你们是怎么过来的？', 'products/towel', { task: 'content', kind: 4, about: 'skincare' }],
  ['洗脸这件小事', '水温、手法，还有那块香皂。', 'products/soap', { task: 'content', kind: 1, about: 'skincare' }],
  ['五分钟出门妆', '闹钟响了两遍以后的那一种。', '', { task: 'content', kind: 5, about: 'makeup' }],
  ['一闻就想起来', '香水、手霜，或者刚搬完的桂花。', 'products/perfume', { task: 'content', kind: 2, about: 'makeup' }],
  ['穿了十年的那件', '袖口磨白了，还是舍不得。', 'products/tshirt', { task: 'content', kind: 5, about: 'fashion' }],
  ['围巾的第三种系法', '前两种你都会了。', 'products/scarf', { task: 'content', kind: 4, about: 'fashion' }],
  ['耳机里的这条路', '走路的时候，你在听什么？', 'products/headphones', { task: 'content', kind: 5, about: 'digital' }],
  ['旧相机还能拍', '像素不够，回忆来凑。', 'products/camera', { task: 'content', kind: 1, about: 'digital' }],
  ['早饭吃了吗', '一张照片，一句话。', 'products/breakfast', { task: 'content', kind: 5, about: 'food' }],
]

/**
 * Ids count from 1, so the seventeen topics get 1 to 17. `task` is stored under the name
 * `category`. 'scenes/street' becomes /static/images/scenes/street.png, while an empty cover stays
 * empty instead of turning into a path without a file name.
 */
export const topicRows = (): Values[] =>
  TOPICS.map(([name, description, cover, { task, kind, about = '' }], i) => ({
    id: i + 1,
    category: task,
    kind,
    about,
    name,
    description,
    cover: cover && `/static/images/${cover}.png`,
  }))
