/** What the assistant and its tools say, besides answers that come in both languages. */
export default {
  智能助手还没有开放: "The assistant isn't open yet",
  先选一张图片: 'Choose a picture first',
  先选一段视频: 'Choose a video first',
  '画面要自己看一眼：别人的脸、电话和二维码，先遮住再发':
    'Look at the picture once more yourself: cover faces, phone numbers and QR codes before you post it',
  '视频要自己看一遍：别人的脸、电话和二维码，先遮住再发':
    'Watch the video once more yourself: cover faces, phone numbers and QR codes before you post it',
  '有些话会伤到人，换个说法吧': 'This could hurt somebody. Put it another way',
  看现在的数据: 'See the figures now',
  你的数据报告: 'Your report',
  // As reports were written before.
  '近 {days} 天得到 {earned} 枚金蛋，花了 {spent} 枚，完成 {tasks} 个任务，下了 {orders} 单':
    'In {days} days you earned {earned} gold {earned:egg|eggs}, spent {spent}, finished {tasks} {tasks:task|tasks} and placed {orders} {orders:order|orders}',
  '{first} 至 {last}，共 {days} 天\n得到金蛋：{earned}（之前 {days2} 天 {earned2}）\n花掉金蛋：{spent}（之前 {spent2}）\n净得金蛋：{net}\n完成任务：{tasks}，领了 {joined}（之前完成 {tasks2}）\n下单：{orders}（之前 {orders2}）':
    '{first} to {last}, {days} days\nGold eggs earned: {earned} ({earned2} in the {days2} days before)\nGold eggs spent: {spent} ({spent2} before)\nGold eggs, net: {net}\nTasks done: {tasks} of {joined} ({tasks2} before)\nOrders: {orders} ({orders2} before)',
  '{=own}\n\n店铺：{brand}\n收入：¥{revenue}\n订单：{shopOrders}\n到访：{visitors}':
    '{own}\n\nShop: {brand}\nRevenue: ¥{revenue}\nOrders: {shopOrders}\nVisitors: {visitors}',
}
