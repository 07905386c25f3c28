/** What is said to whoever reviews a brand. */
export default {
  '至少写 2 个字': 'Write a little more',
  你已经评价过这个品牌: 'You have already reviewed this brand',
  在这里完成一次兑换后就能评价: 'Once you have received something from here, you can write a review',
}
