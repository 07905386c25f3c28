/** What two shops know of their customers beside what members did there: cards written by hand, words for them, codes on their walls. */

/** By brand: who asked to hear from it, how to reach them, when in days from now, and with which words (see below). */
export const SAMPLE_CARDS: [
  brand: number,
  name: string,
  phone: string,
  wechat: string,
  notes: string,
  days: number,
  ...labels: number[],
][] = [
  [7, '许老师', '13500007001', '', '喜欢靠窗的位子，只喝龙井', 1, 1],
  [7, '沈先生', '13500007002', 'shen_tea', '公司常订茶点，提前一天说', 3, 1, 2],
  [7, '吴阿姨', '13500007003', '', '周三下午带三位朋友来', 12, 1],
  [7, '小满的妈妈', '', 'xm_mama88', '想学泡茶', 26],
  [7, '顾远', '13500007005', '', '外地寄过两次红茶', 71, 2],
  [4, '叶工作室', '13500004001', 'ye_studio', '一次要二十只小杯', 5, 3],
  [4, '程小姐', '', 'cheng_pots', '等下一窑的青釉', 33],
]

/** The shops' own words for their customers. */
export const SAMPLE_LABELS = [
  { id: 1, brand_id: 7, name: '熟客', description: '店里的人叫得出名字', color: '#4B3FE3' },
  { id: 2, brand_id: 7, name: '送礼', description: '买来送人的，记得问要不要礼盒', color: '#2D9CDB' },
  { id: 3, brand_id: 4, name: '订做', description: '要的数量多，先问工期', color: '#4CAF50' },
  { id: 4, brand_id: 7, name: '茶友群', description: '扫后院的立牌进来的', color: '#9C27B0' },
]

interface SampleChannel {
  id: number
  brand_id: number
  name: string
  /** Empty where the code leads to no group. */
  group_name: string
  max_members: number
  label_id: number
  /** In days from now. */
  ends: number
}

export const SAMPLE_CHANNELS: SampleChannel[] = [
  { id: 71, brand_id: 7, name: '后院小桌的立牌', group_name: '一盏茶友群', max_members: 7, label_id: 4, ends: 365 },
  { id: 72, brand_id: 7, name: '茶叶盒里的卡片', group_name: '', max_members: 0, label_id: 0, ends: 365 },
  { id: 41, brand_id: 4, name: '去年的开窑邀请', group_name: '开窑看展群', max_members: 50, label_id: 0, ends: -20 },
]

/** Member, and days since they scanned the first of them. One place is left in its group. */
export const SAMPLE_SCANS: [member: number, days: number][] = [
  [2, 30],
  [3, 24],
  [4, 16],
  [10, 9],
  [11, 4],
  [12, 2],
]
