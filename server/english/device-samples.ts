/** Samples that machines hand out. */
export default {
  试用装: 'Samples',
  待取货: 'Ready to pick up',
  已取走: 'Picked up',
  冰柜: 'Fridge',
  自助柜: 'Locker',
  派样机: 'Sample machine',
  '免费试用装每人领 1 件': 'One free sample for each member',
  这份试用装你已经领过了: 'You already had this sample',
  你收货的电话已经领过这份试用装: 'The phone number of your address already had this sample',
  取货时间过了: 'The time to pick it up is over',
  付款后才能取货: 'Please pay first, then pick it up',
  还没有收到付款: "The payment hasn't arrived yet",
  试用装没有付款: 'Your sample was not paid for',
  '「{=name}」15 分钟没有付款，留给别人了。想要时可以再领。':
    "{name} wasn't paid for within 15 minutes. Somebody else may have it now. You can take it again later.",
  '「{=name}」24 小时没有取走，留给别人了。': '"{name}" waited 24 hours. Somebody else may have it now.',
}
