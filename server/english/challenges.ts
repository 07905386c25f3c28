/** Sport challenges. */
export default {
  没有找到这个挑战: "This challenge doesn't exist",
  挑战已经结束: 'This challenge is over',
  挑战还没开始: 'This challenge has not begun yet',
  没有这份等着审核的报名: 'No such sign-up is waiting',
  '先报名，再记录': 'Sign up first, then ride',
  '报名没有通过，这次不计入': 'Your sign-up was not accepted: this one does not count',
  '报名还在审核，这次不计入': 'Your sign-up is still waiting: this one does not count',
  报名之前的运动不计入: 'Anything before you signed up does not count',
  当天的次数已经用完: "You've reached the limit for that day",
  '行程还没走完，不计入挑战': 'This trip is not finished: it does not count',
  '单次至少 {n} 公里，这次不计入': 'A ride needs {n} km: this one does not count',
  这次运动已经计入别的挑战: 'This run counts for another challenge already',
  '运动挑战「{name}」': 'Challenge: {name}',
  已计入挑战: 'Counted',
  '得到徽章「{badge}」': 'you won the badge {badge}',
  门店券放进了你的券包: 'a coupon is in your wallet',
  兑换成功: 'It is yours',

  没有找到这个视频: "This video doesn't exist",
  '上一个视频还在做，稍等一下': 'Your last video is still being made',
  渲染失败: 'The video could not be made',

  这件商品已经下架: 'This is no longer offered',
}
