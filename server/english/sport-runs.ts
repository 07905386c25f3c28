/** Walks and rides that a phone recorded. */
export default {
  没有找到这次运动的轨迹: "The route of this run can't be found",
  '这段时间已经有另一条运动记录，这次不计入': 'Another run was recorded at the same time: this one does not count',
  '平均每小时超过 {n} 公里，不像在运动，这次不计入': 'Over {n} km/h on average is too fast for sport: it does not count',
  '今天的运动记录太多，明天再来': "That's enough runs for today. Come back tomorrow",
  轨迹里有看不懂的位置: 'The route has an invalid position',
  '至少要 {n} 个定位点': 'A route needs at least {n} positions',
}
