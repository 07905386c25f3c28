/** What the assistant and its tools say, besides answers that come in both languages. */
export default {
  智能助手还没有开放: "The assistant isn't open yet",
  先选一张图片: 'Choose a picture first',
  先选一段视频: 'Choose a video first',
  '画面要自己看一眼：别人的脸、电话和二维码，先遮住再发':
    'Look at the picture once more yourself: cover faces, phone numbers and QR codes before you post it',
  '视频要自己看一遍：别人的脸、电话和二维码，先遮住再发':
    'Watch the video once more yourself: cover faces, phone numbers and QR codes before you post it',
  你的数据报告: 'Your report',
  '近 {days} 天得到 {earned} 枚金蛋，花了 {spent} 枚，完成 {tasks} 个任务，下了 {orders} 单':
    'In {days} days you earned {earned} gold {earned:egg|eggs}, spent {spent}, finished {tasks} {tasks:task|tasks} and placed {orders} {orders:order|orders}',
}
