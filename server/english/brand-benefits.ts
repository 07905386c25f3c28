/** What brands give away. */
export default {
  这份权益已经不在了: 'This benefit is gone',
  这份权益已经领完了: 'All of these are gone',
  这份权益已经用掉了: 'This benefit has been used',
  这份权益已经过期: 'This benefit has expired',
  到店权益: 'Treat in the shop',
  免费续杯一次: 'One free refill',
  '点任意一杯咖啡，喝完再续一杯美式': 'Order any coffee, and an americano follows',
  燕麦奶免费换: 'Oat milk for free',
  不喝牛奶也不用加钱: 'No milk, no extra charge',
  多泡一壶: 'One more brew',
  '点任意一壶茶，茶师再陪你泡一道': 'Order any pot of tea, and it is brewed once more with you',
  汤圆多两颗: 'Two more dumplings',
  '芝麻、花生或者豆沙，自己挑': 'Sesame, peanut or red bean, as you like',
  旧书包一次书皮: 'A wrapper for an old book',
  '带来一本旧书，店里帮你包好': 'Bring an old book, and the shop wraps it for you',
}
