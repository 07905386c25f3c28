/** Reports for merchants, and answering what guests say. */
export default {
  商家回复了你的评价: 'A shop answered your review',
  这条评价已经回复过了: 'This review has been answered already',
  回复已发布: 'Reply published',
  选一个时间: 'Choose a time',
  昨天的经营日报: "Yesterday's report",
  '{orders} 笔订单，收入 {amount} 元': '{orders} {orders:order|orders}, ¥{amount} earned',
  到店使用: 'Used in the shop',
  柜机自提: 'From a machine',
  线上发放: 'Digital',
  审核任务: 'Look at submissions',
  寄出包裹: 'Send parcels',
  补充库存: 'Restock',
  回复评价: 'Answer reviews',
  '{n} 笔订单等待发货': '{n} {n:order|orders} to send',
  '{n} 件商品库存不多了': '{n} {n:product is|products are} running low',
  '{n} 条评价还没有回复': '{n} {n:review|reviews} without an answer',
}
