export default {
  下周一发: 'On Monday',
  '接住月饼，前四棒有奖励': 'Catch moon cakes. The first four legs have a reward',
  '团圆接力第 {n} 棒的奖励': 'Reunion relay: your reward for leg {n}',
  '{count} 枚金蛋已经到账。': '{count} gold {count:egg|eggs} are yours.',
  '{count} 枚金蛋已经到账。幸运转盘多送你转一次。': '{count} gold eggs are yours, and a free spin of the lucky wheel.',
  '{count} 枚金蛋已经到账。柚子礼盒也是你的，去填收货地址吧。':
    '{count} gold eggs are yours, and a pomelo gift box: tell us where to send it.',
  '{count} 枚金蛋已经到账。柚子礼盒每个收货人一份。': '{count} gold eggs are yours. There is one pomelo gift box for each receiver.',
  '{count} 枚金蛋已经到账。柚子礼盒已经送完了。': '{count} gold eggs are yours. The pomelo gift boxes are all gone.',
  '{count} 枚金蛋已经到账。还有 7 天 VIP。': '{count} gold eggs are yours, and 7 days of VIP.',
}
