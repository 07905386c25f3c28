/** What is said to whoever reviews a brand. */
export default {
  '至少写 2 个字': 'Write a little more',
  你已经评价过这个品牌: 'You have already reviewed this brand',
  在这里完成一次兑换后就能评价: 'Once you have received something from here, you can write a review',
  '到过这家店才能评价，每去一次写一条': 'Reviews are for guests: one for each visit',
  晒图评价门店: 'Store review with photos',
}
