/** What members handed in for the tasks of the two brands that are run by members. */
import type { SampleTask } from './task'

interface Proof {
  content: string
  images?: string[]
  links?: string[]
}

const cover = (name: string) => `/static/images/covers/${name}.png`

export const MERCHANT_STEPS: SampleTask['steps'] = [
  ['领取任务', '名额为你保留 24 小时'],
  ['照着说明做', '拍下照片，或者记下链接'],
  ['交给商家看', '商家看过后会告诉你'],
]

/** [id, member, task, status, hours ago] */
export const MERCHANT_RECORDS: [id: number, member: number, task: number, status: number, hours: number][] = [
  [61, 4, 33, 2, 26],
  [62, 2, 34, 2, 7],
  [63, 3, 33, 2, 3],
  [64, 11, 34, 5, 50],
  [65, 2, 33, 11, 75],
  [66, 10, 34, 11, 120],
  [67, 2, 35, 2, 5],
  [68, 8, 35, 11, 60],
]

/** By the number of the record. */
export const SAMPLE_PROOFS: Record<number, Proof> = {
  16: { content: '坐在后院听了半小时雨。', images: [cover('brand-yizhan')] },
  19: { content: '龙井很清，茶点也好吃。', images: [cover('post-garden')] },
  27: { content: '第二泡最香，猫也来桌边坐了一会儿。', images: [cover('post-cat'), cover('brand-yizhan')] },
  30: { content: '带妈妈来的，她很喜欢。', images: [cover('post-garden')] },
  61: { content: '写了秋天第一壶桂花乌龙，配了三张照片。', images: [cover('post-garden'), cover('post-sunset'), cover('post-cat')] },
  62: { content: '茶好，座位有点少，周末要早来。', images: [cover('task-review')] },
  63: { content: '下雨天的后院，比晴天更好看。', images: [cover('post-sunset')] },
  64: { content: '还可以。', images: [cover('task-street')] },
  65: { content: '从烧水到第一口，拍成了九张图。', images: [cover('post-coffee')] },
  66: { content: '店员讲了怎么看叶底，学到了。', images: [cover('task-review')] },
  67: { content: '拉坯机比想的难，杯子歪得很可爱。', images: [cover('brand-cutao')] },
  68: { content: '第一次来，闻到了窑的味道。', images: [cover('task-checkin')] },
}

/** [record, who decided, whether it was accepted, what they wrote, hours ago] */
export const SAMPLE_DECISIONS: [record: number, member: number, approved: 0 | 1, notes: string, hours: number][] = [
  [16, 7, 1, '', 300],
  [19, 7, 1, '', 200],
  [30, 5, 1, '欢迎再带妈妈来', 260],
  [64, 5, 0, '照片里看不到店里的茶', 50],
  [65, 7, 1, '拍得真好', 75],
  [66, 7, 1, '', 120],
  [68, 4, 1, '', 60],
]
