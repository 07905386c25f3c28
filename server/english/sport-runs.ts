/** Walks and rides that a phone recorded. */
export default {
  没有找到这次运动的轨迹: "The way of this run isn't there",
  '这段时间已经有另一条运动记录，这次不计入': 'Another run was recorded at the same time: this one does not count',
  '平均每小时超过 {n} 公里，不像在运动，这次不计入': 'Faster than {n} km an hour on average is no sport: it does not count',
  '今天的运动记录太多，明天再来': "That's enough runs for today. Come back tomorrow",
  轨迹里有看不懂的位置: 'The way holds a place that is none',
  '至少要 {n} 个定位点': 'A way needs {n} positions',
}
