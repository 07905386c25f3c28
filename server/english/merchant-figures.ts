/** Reports for merchants, and answering what guests say. */
export default {
  商家回复了你的评价: 'A shop answered your review',
  这条评价已经回复过了: 'This review has been answered already',
  回复已发布: 'Reply published',
  选一个时间: 'Choose a time',
  昨天的经营日报: "Yesterday's report",
  '{orders} 笔订单，收入 {amount} 元': '{orders} {orders:order|orders}, ¥{amount} earned',
  商品收入: 'Goods',
  点餐收入: 'Table orders',
  储值收入: 'Top-ups',
  审核任务: 'Look at submissions',
  寄出包裹: 'Send parcels',
  补充库存: 'Restock',
  回复评价: 'Answer reviews',
  '{n} 笔订单等待发货': '{n} {n:order|orders} to send',
  '{n} 件商品库存不多了': '{n} {n:product is|products are} running low',
  '{n} 条评价还没有回复': '{n} {n:review|reviews} without an answer',
}
