/** Pages behind printed codes. */
export default {
  金蛋: 'Gold eggs',
  '活动签到：{=name}': 'Activity check-in: {name}',
  '报名以后每天扫码签到，再得 {n} 枚金蛋': 'Once registered, scan and check in each day for {n} more gold {n:egg|eggs}',
  带一位朋友来: 'For bringing a friend',
  这个活动不用签到: "There's no check-in at this event",
  '先参与活动，再来签到': 'Join the event first, then check in',
  '自己店里的活动，金蛋留给客人': 'At your own event the gold eggs are for guests',
  '先绑定手机号，再来参与': 'Add a phone number first, then join',
}
