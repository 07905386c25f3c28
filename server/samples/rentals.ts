/** What members can rent for gold eggs by the month. */
import type { OpeningBooking } from '../family'
import { DAY } from '../time'
import { productImage } from './products'

interface SampleRental {
  id: number
  category: 'digital' | 'home' | 'sports'
  name: string
  description: string
  brand: string
  spec: string
  /** In gold eggs, a month. */
  points: number
  deposit: number
  minMonths: number
  /** In yuan a month. */
  originalPrice: number
  coverImage: string
}

const thing = (
  id: number,
  category: SampleRental['category'],
  picture: string,
  name: string,
  [brand, spec]: [string, string],
  [points, deposit, minMonths, originalPrice]: [number, number, number, number],
  description: string,
): SampleRental => ({
  id,
  category,
  name,
  description,
  brand,
  spec,
  points,
  deposit,
  minMonths,
  originalPrice,
  coverImage: productImage(picture),
})

export const SAMPLE_RENTALS = [
  thing(1, 'digital', 'camera', '入门微单相机', ['拾光影院', '带 35 毫米镜头'], [480, 600, 1, 69], '拍完一个月再决定要不要买。'),
  thing(2, 'digital', 'projector', '客厅投影仪', ['拾光影院', '1080P，自带音箱'], [360, 500, 1, 59], '一面白墙就是电影院。'),
  thing(3, 'digital', 'console', '周末游戏机', ['木马玩具', '两只手柄，六个游戏'], [320, 400, 1, 49], '朋友来家里的时候最热闹。'),
  thing(4, 'digital', 'headphones', '头戴式降噪耳机', ['拾光影院', '一次能听四十个小时'], [220, 300, 2, 35], '考试前两个月的安静。'),
  thing(5, 'home', 'lamp', '暖光阅读灯', ['云朵家居', '三档亮度'], [60, 0, 1, 9], '不用押金，先照亮一本书。'),
  thing(6, 'home', 'guitar', '初学民谣吉他', ['木马玩具', '41 寸，送拨片'], [150, 200, 3, 25], '三个月刚好学会五首歌。'),
  thing(7, 'home', 'blocks', '榉木积木大盒', ['木马玩具', '一百二十块'], [90, 100, 1, 15], '玩腻了就换一盒。'),
  thing(8, 'sports', 'tent', '双人露营帐篷', ['骑乐单车', '三分钟搭好'], [180, 200, 1, 29], '这个月去山里住一晚。'),
  thing(9, 'sports', 'bike', '城市通勤单车', ['骑乐单车', '七速，带车筐'], [260, 300, 1, 39], '坏了有人上门修。'),
  thing(10, 'sports', 'badminton', '羽毛球拍一对', ['骑乐单车', '送三只球'], [50, 0, 1, 8], '不用押金，约上一个人就行。'),
]

/** What the sample members have rented: [id, member, thing, months, days ago]. */
export const SAMPLE_RENTED: [id: number, member: number, thing: number, months: number, days: number][] = [
  [1, 1, 10, 1, 68],
  [2, 1, 5, 1, 12],
]

export const rentalBookings = (now: number): OpeningBooking[] =>
  SAMPLE_RENTED.map(([id, member_id, rental, months, days]) => {
    const { points, name } = SAMPLE_RENTALS.find((thing) => thing.id === rental)!
    return { member_id, amount: -points * months, kind: 'rental', title: name, source: `rental:${id}`, created_at: now - days * DAY }
  })
