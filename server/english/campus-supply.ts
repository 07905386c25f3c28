/** Goods that members recommend on campus. */
export default {
  品牌直供: 'From the brand',
  机构精选: "The partner's choice",
  这件商品现在不能推广: "This can't be recommended now",
  自己店里的商品不能领推广码: "You can't promote goods of the shop you work for",
  '好友打开链接后 7 天内下单算你的，过了退货期结算':
    "Orders within 7 days of opening your link count. You're paid once they can no longer be returned",
  校园推广的佣金: 'Commission for recommending on campus',
}
