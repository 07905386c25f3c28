/** Pop-up stores, and what is fetched at a machine. */
export default {
  '{n} 米': '{n} m',
  '{n} 公里': '{n} km',
  '现金 + 金蛋': 'Money and gold eggs',
  金蛋兑换: 'Gold eggs',
  没有找到这家快闪店: "This pop-up store isn't here any more",
  没有找到这台自助机: "This machine isn't here any more",
  '这台自助机里「{name}」不够了': 'This machine has too few of "{name}"',
  这台自助机里没有这件商品: "This machine doesn't have that",
  这笔订单还要付现金: 'This order also costs money',
  这笔订单不用付现金: 'This order costs no money',
  没有找到这个取货码: "This pickup code wasn't found",
  商品没有取走: 'Not picked up',
  '「{=name}」24 小时没有取走，付过的已退回。': '"{name}" waited 24 hours. What you paid is back.',
}
