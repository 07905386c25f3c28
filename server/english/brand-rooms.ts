/** Rooms of brands in which friends gather. */
export default {
  '周三晚上一起喝茶，带本书来也行': 'Tea together on Wednesday evenings, bring a book if you like',
  '学点茶，从烧水开始': 'Learn to make tea, beginning with the water',
  '屋顶在修，修好就开': 'Closed while the roof is being mended',
  '周六上午看烘豆，喝第一杯': 'Watch the roasting on Saturday morning and have the first cup',
  周日下午一起搓汤圆: 'Making dumplings together on Sunday afternoon',
  这个包间已经不在了: 'This room is gone',
  好友进了包间: 'A friend joined your room',
  '{name}进了你邀请的包间': '{name} joined the room you invited them to',
  受邀进包间: 'Joined a room by invitation',
  你已经在包间里了: 'You are in this room already',
  包间已经关了: 'This room is closed',
  包间已经满了: 'This room is full',
  已经进了包间: "You're in",
}
