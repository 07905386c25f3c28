/** Jobs that brands offer to students, and who has applied. */
import { DAY, startOfDay } from '../time'
import { SAMPLE_MEMBERS } from './members'

type Words = [title: string, work_time: string, location: string, requirement: string, description: string]
/** Part-time, internship, for graduates, at events. */
type Kind = 1 | 2 | 3 | 4

const job = (
  [id, brand_id, kind, city, headcount]: [id: number, brand: number, kind: Kind, city: string, headcount: number],
  [title, work_time, location, requirement, description]: Words,
  { days = 0, schools = [] as number[] } = {},
) => ({ id, brand_id, kind, city, headcount, title, work_time, location, requirement, description, days, schools })

const JOBS = [
  job(
    [1, 1, 1, '杭州', 4],
    ['周末咖啡师', '周六、周日 9:00 - 17:00', '小河边的门店', '喜欢咖啡，能站半天', '学做手冲和拿铁，也收拾吧台。第一天有人带着。'],
    { days: 40 },
  ),
  job(
    [2, 13, 4, '杭州', 6],
    ['宿舍楼下的试吃摊', '每晚 19:00 - 21:30', '北区宿舍楼下', '爱说话，不怕热气', '煮汤圆、递小碗，听同学说哪一种最好吃。'],
    { days: 20, schools: [1] },
  ),
  job(
    [3, 3, 2, '杭州', 2],
    ['书店实习生', '每周 3 天，至少两个月', '折角书店二楼', '读书多，写得短', '给旧书写推荐卡，周六帮忙办读书会。'],
  ),
  job([4, 6, 1, '杭州', 8], ['雨天校园大使', '时间自己定', '', '在学校里认识的人多', '下雨天把共享雨伞借给同学，晴天再收回来。'], {
    days: 60,
    schools: [1, 2],
  }),
  job(
    [5, 9, 2, '上海', 1],
    ['文具插画实习生', '每周 2 天，可以远程', '', '会手绘，附上三张作品', '为新一季的本子画封面，从草稿跟到印刷。'],
    {
      days: 30,
    },
  ),
  job([6, 8, 4, '广州', 10], ['夏日冰摊伙伴', '周末 14:00 - 20:00', '永庆坊广场', '手脚快，爱干净', '切水果、刨冰，把摊位收拾得亮亮的。'], {
    days: 45,
  }),
  job([7, 11, 3, '杭州', 1], ['放映助理', '周三到周日，晚上', '拾光影院', '应届毕业生，喜欢老电影', '管放映和灯光，散场后带大家聊一聊。']),
  job([8, 12, 3, '上海', 3], ['家居商品管培生', '周一到周五', '', '应届毕业生，专业不限', '一年里轮三个岗位：选品、拍照、客服。'], {
    days: 80,
  }),
  job(
    [9, 10, 1, '杭州', 5],
    ['骑行领队', '周末上午', '运河码头集合', '会骑车，会换内胎', '带十个人沿着河骑一圈，走在最后面的也要照顾到。'],
  ),
  job([10, 5, 2, '杭州', 2], ['植物养护实习生', '每周 2 个下午', '窗台植物花房', '细心，不怕泥', '浇水、换盆，给每盆植物写一张养护卡。']),
  job([11, 2, 1, '杭州', 2], ['早班面包学徒', '5:00 - 9:00，每周 3 天', '麦口袋后厨', '起得来', '揉面、看烤箱，下班带走一袋面包。'], {
    days: 25,
  }),
  job([12, 14, 1, '苏州', 3], ['木工课助教', '周日 13:00 - 17:00', '木马玩具工坊', '喜欢孩子，手稳', '帮孩子们拿稳小锯子，做完一起打扫。']),
  job([13, 1, 4, '杭州', 12], ['咖啡节执行', '一个周末', '小河公园', '能搬能跑', '布置摊位，给排队的人发号。'], { days: -3 }),
]

/** Long ones end at midnight after so many days; the others last. */
export const campusJobs = (now: number) =>
  JOBS.map(({ days, ...offer }) => ({ ...offer, expires_at: days && startOfDay(now) + (days + 1) * DAY }))

/** Who, for which job, how many days ago, and what the brand made of it. */
const APPLICATIONS = [
  [9, 3, 1, 1],
  [9, 13, 12, 3],
  [9, 1, 4, 2],
  [5, 1, 6, 1],
  [5, 10, 2, 1],
  [3, 9, 8, 2],
  [4, 5, 3, 1],
  [6, 12, 5, 1],
] as const

export const campusApplications = (now: number) =>
  APPLICATIONS.map(([member_id, job_id, days, status]) => {
    const { nickname } = SAMPLE_MEMBERS.find(({ id }) => id === member_id)!
    return { member_id, job_id, status, resume: { user_id: member_id, nickname }, created_at: now - days * DAY }
  })
