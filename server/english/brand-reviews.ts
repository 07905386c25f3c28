/** What is said to whoever reviews a brand. */
export default {
  '至少写 2 个字': 'Write a little more',
  你已经评价过这个品牌: 'You have already reviewed this brand',
  '来过这里，或者在这里兑换过，就能评价': 'Once you have been here or received something from here, you can write a review',
  '到过这家店才能评价，每去一次写一条': 'Reviews are for guests: one for each visit',
  晒图评价门店: 'Store review with photos',
}
